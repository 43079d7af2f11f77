#pragma once

#include <vector>

#include "engine/geometry/curve.h"
#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"
#include "frontend/battle/sequences/versus_sequence_model.h"

namespace OrvikGames::Tamsic {

class Animator;
class ISceneLoader;
class LocalisedText;
class ParticleSystem;
class TeamView;
struct UIColourMapping;

// Presents both players: their cards fly in, their initiative is counted, and then it is told who begins. Its clips set
// the pace: they call the three operations below.
class VersusSequenceViewModel final : public ViewModelOf<VersusSequenceModel> {
 public:
  // Particles that tell the player whether he begins.
  struct ParticleSystemColourConfig {
    Ref<ParticleSystem> particle_system;
    Gradient success_colour, failure_colour;

    static void Describe(Fields<ParticleSystemColourConfig>& fields);
  };

  static void Describe(Fields<VersusSequenceViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Before the model.
  void SetHideTrophies(bool hide) { hide_trophies_ = hide; }

 private:
  void OnDisable() override { next_card_.Clear(); }
  void OnModelChanged() override;
  void Verify(IMistakes& mistakes) const override;

  // All of the battle is covered by now.
  void IntroTransitionFinished();
  void StartCardAnims();
  void StartFlowFinished();

  void PlayNextCardAnim();
  void UpdateAnimTotals() const;

  Need<ISceneLoader> scene_loader_{this};
  Ref<TeamView> player_team_view_, enemy_team_view_;
  Ref<Animator> animator_;
  // In seconds.
  float card_anim_delay_ = 0.5f;
  Ref<LocalisedText> initiative_result_text_;
  Shared<const UIColourMapping> colour_mapping_;
  std::vector<ParticleSystemColourConfig> particle_system_colour_configs_;

  bool hide_trophies_ = false;
  int initiative_stage_ = 0;
  SubscriptionSlot next_card_;
};

}  // namespace OrvikGames::Tamsic
