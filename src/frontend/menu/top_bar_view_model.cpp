/*
 * Shows coins, gems and rank progress from the model, then hands the service the objects that a
 * reward flight needs. All values are set as instant here; counting up is left to the service,
 * which calls the registered rank bar itself.
 */
#include "top_bar_view_model.h"

#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "ui/controls/countup_text.h"

namespace OrvikGames::Tamsic {

void TopBarViewModel::Describe(Fields<TopBarViewModel>& fields) {
  using Self = TopBarViewModel;
  fields("xpAndRankBar", &Self::xp_and_rank_bar_);
  fields("coinBar", &Self::coin_bar_)("gemsBar", &Self::gems_bar_);
  fields("rankBarDefinition", &Self::rank_bar_definition_);
  fields("honourRankBarDefinition", &Self::honour_rank_bar_definition_);
  fields("xpRewardTemplate", &Self::xp_reward_template_);
  fields("xpRewardStart", &Self::xp_reward_start_)("xpRewardTarget", &Self::xp_reward_target_);
}

void TopBarViewModel::OnModelChanged() {
  coin_bar_->SetCountupProgress({.progress = Model()->coins, .instant = true});
  gems_bar_->SetCountupProgress({.progress = Model()->gems, .instant = true});
  ShowRank();
  // Runs with each model, which is harmless because the service replaces the entry with the same
  // start object.
  Model()->on_register_xp_handler({xp_reward_start_, xp_reward_target_, xp_and_rank_bar_, xp_reward_template_});
}

void TopBarViewModel::ShowRank() {
  const auto& [progress, required] = Model()->rank_progress;
  xp_and_rank_bar_->SetCountupProgress({.progress = progress, .total = required, .instant = true});
  // With honour ranks from 10, a rank of 9 takes the plain definition and 10 the honour one.
  xp_and_rank_bar_->SetStatBarDefinition(Model()->HasHonourRank() ? honour_rank_bar_definition_ : rank_bar_definition_);
  // Ranks count from 0, so rank 0 reads "1".
  xp_and_rank_bar_->SetIconOverlayText(ToText(Model()->rank + 1));
}

}  // namespace OrvikGames::Tamsic
