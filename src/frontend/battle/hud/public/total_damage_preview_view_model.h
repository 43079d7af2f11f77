#pragma once

#include "foundation/views/view_model.h"
#include "frontend/battle/models/card_attack_visualisation_options.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class LocalisedText;

struct TotalDamagePreviewModel {
  int enemy_damage = 0, player_damage = 0;
  BoostState enemy_damage_boost_state = BoostState::None, player_damage_boost_state = BoostState::None;
};

// How strong the attack is that the player is thinking of, and what answers it. What really falls on whom, only the
// server knows.
class TotalDamagePreviewViewModel final : public ViewModelOf<TotalDamagePreviewModel> {
 public:
  static void Describe(Fields<TotalDamagePreviewViewModel>& fields);

 private:
  void OnEnable() override { covers_->SetActive(false); }
  void OnDisable() override { covers_->SetActive(true); }
  void OnModelChanged() override;
  void ShowDamage(const Ref<LocalisedText>& text, std::string_view side, int damage, BoostState boost) const;

  Need<const CardAttackVisualisationOptions> card_attack_visualisation_options_{this};
  Need<IGameLogger> logger_{this};
  // What gives way to it.
  Ref<SceneObject> covers_;
  Ref<LocalisedText> enemy_damage_text_, player_damage_text_;
};

}  // namespace OrvikGames::Tamsic
