/*
 * Declares the view of the top bar, whose members are bound by name through Describe. The same
 * rank bar shows the model and is the one that reward flights count up.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "top_bar_model.h"

namespace OrvikGames::Tamsic {

class TopBarViewModel final : public ViewModelOf<TopBarModel> {
 public:
  static void Describe(Fields<TopBarViewModel>& fields);

 private:
  void OnModelChanged() override;
  void ShowRank();

  Ref<StatBarViewModel> xp_and_rank_bar_, coin_bar_, gems_bar_;
  Shared<const StatBarDefinition> rank_bar_definition_, honour_rank_bar_definition_;
  Shared<const Template> xp_reward_template_;
  Ref<SceneObject> xp_reward_start_, xp_reward_target_;
};

}  // namespace OrvikGames::Tamsic
