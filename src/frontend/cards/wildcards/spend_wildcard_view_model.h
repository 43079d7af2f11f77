#pragma once

#include <vector>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"

#include "wildcard_models.h"

namespace OrvikGames::Tamsic {

class Animation;
class Button;
class Clock;
class CountupText;
class DownloadedSprite;
class GameStateRepository;
class Graphic;
class ICardViewerService;
class IDialogService;
class IWildcardService;
class LocalisedText;
class ParticleSystem;
class ProgressBar;
struct IdToColourMapping;

// Offers to spend wildcards on a card. Once the player does, they fly into it, and it counts up.
//
// The feast begins at once, and no news disturb it. If it turns out that nothing was spent, the offer is back, as it is
// by then.
class SpendWildcardViewModel final : public ViewModelOf<SpendWildcardModel> {
 public:
  static void Describe(Fields<SpendWildcardViewModel>& fields);

 private:
  void OnStart() override;
  // The next dialog has the same view.
  void OnDisable() override { EndSequence(); }
  void OnModelChanged() override;

  void ShowOffer();
  void PrepareSequence();
  void Tint();
  void Spend();
  void BeginSequence(const SpendWildcardModel& offer);
  void EndSequence();
  Routine CountUp(int from, int to, int total);
  void GoToUpgrade();

  Need<const Clock> clock_{this};
  Need<ICardViewerService> card_viewer_service_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IWildcardService> wildcard_service_{this};
  Need<GameStateRepository> game_state_repository_{this};

  // The offer.
  Ref<SceneObject> dialog_container_;
  Ref<LocalisedText> card_title_, localised_description_text_;
  Ref<LocalisedText> wildcard_display_number_to_spend_, wildcard_button_number_to_spend_;
  Ref<DownloadedSprite> wildcard_hero_image_, button_wildcard_image_, character_image_;
  Ref<CountupText> card_progress_;
  Ref<Button> spend_button_, dismiss_button_;

  // The feast.
  Ref<SceneObject> sequence_container_;
  Ref<Animation> sequence_animator_;
  Ref<LocalisedText> sequence_card_title_, sequence_wildcard_count_;
  Ref<DownloadedSprite> sequence_wildcard_icon_, sequence_character_image_;
  Ref<CountupText> sequence_progress_text_;
  Ref<ProgressBar> sequence_progress_bar_;
  Ref<Button> upgrade_button_;

  // What has the colour of the rarity.
  std::vector<Ref<Graphic>> tinted_graphics_;
  std::vector<Ref<ParticleSystem>> particle_systems_;
  Shared<const IdToColourMapping> rarity_item_name_colour_mapping_;

  bool is_in_sequence_ = false;
};

}  // namespace OrvikGames::Tamsic
