/*
 * Declares the view that a BattleEndSequenceModel drives. Control comes in from two sides:
 * OnModelChanged when a model is set, and IntroAnimFinished when the opening clip ends, which goes
 * straight to AnimateNextCard. The lists of spawned objects and the two positions at the end are
 * state of the whole view, so they outlast any single call.
 */
#pragma once

#include <cstddef>
#include <vector>

#include "engine/geometry/curve.h"
#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"

#include "battle_end_sequence_model.h"

namespace OrvikGames::Tamsic {

// Used here just as arguments of Ref, Shared and Need or in references, so their names suffice. A
// source file that calls into them has to include their headers.
class Animator;
class Button;
class CardFan;
class Image;
class LocalisedText;
class ParticleSystem;
class Template;
class TextTables;
struct IdToIconMapping;
struct UIColourMapping;

// The result screen: the enemy's cards turn over one after the other, and the skulls of the defeated fly to their
// places. The player can go on at any time.
class BattleEndSequenceViewModel final : public ViewModelOf<BattleEndSequenceModel> {
 public:
  static void Describe(Fields<BattleEndSequenceViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Called by the clip that brings in the screen.
  void IntroAnimFinished() { AnimateNextCard(); }

 private:
  using Objects = std::vector<Ref<SceneObject>>;

  void OnStart() override;
  void OnModelChanged() override;

  void ShowResult() const;
  void SpawnFan();
  void SpawnSkulls();
  void ShowRewards() const;
  void SpawnLostCards();

  void AnimateNextCard();
  void SendSkull(const SceneObject& card, bool is_warlord);
  // Unlike SendSkull it takes no flag for the kind of skull: the caller has already chosen the
  // template and the place.
  void Fly(const Shared<const Template>& skull, const SceneObject& card, const Ref<Animator>& place);

  Need<TextTables> texts_{this};
  Ref<LocalisedText> result_text_, result_subtitle_;
  Ref<Image> result_banner_, result_banner_overlay_;
  Shared<const UIColourMapping> colour_mapping_;
  std::vector<Ref<ParticleSystem>> particle_systems_;
  Gradient victory_particle_colour_, defeat_particle_colour_;
  Ref<Button> onwards_button_, vp_info_button_;
  Ref<Animator> animator_;

  Ref<CardFan> card_layout_;
  Shared<const Template> card_template_;

  Ref<SceneObject> skull_layout_, bodyguard_skull_layout_;
  Shared<const Template> bodyguard_skull_template_;
  Ref<Animator> warlord_skull_animator_;
  Shared<const Template> bodyguard_skull_particle_template_, warlord_skull_particle_template_;

  Ref<SceneObject> trophy_layout_, vp_layout_;
  Ref<LocalisedText> trophy_count_, vp_count_;
  Ref<Image> trophy_faction_icon_;
  Shared<const IdToIconMapping> faction_icon_mapping_;
  Ref<SceneObject> card_death_layout_, defeated_card_container_;

  Objects spawned_card_game_objects_, spawned_lost_card_game_objects_, spawned_skull_game_objects_;
  // Unsigned like the sizes of the lists above. Going below zero would wrap to a huge position.
  std::size_t current_card_ = 0, current_skull_ = 0;
};

}  // namespace OrvikGames::Tamsic
