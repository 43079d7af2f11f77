/*
 * Shows the prizes of a leaderboard. PrizesViewModel gives its model to the board view and its
 * prize items to a pooled list, where each row shows the player's standing, the places that win
 * and the reward. The reward is a stream that a row stays bound to, so a row must be released when
 * it returns to the pool.
 */
#include "prizes_view_model.h"

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "frontend/plates/clan_widget_view_model.h"
#include "frontend/rewards/reward_view_model.h"
#include "ui/lists/layout_group_pooler.h"

#include "board_view_model.h"

namespace OrvikGames::Tamsic {

void PrizeItemViewModel::Describe(Fields<PrizeItemViewModel>& fields) {
  using View = PrizeItemViewModel;
  fields("unlockedPrizeBackground", &View::unlocked_prize_background_);
  fields("lockedPrizeBackground", &View::locked_prize_background_);
  fields("currentPrizeBackground", &View::current_prize_background_);
  fields("allPrizesBelowObject", &View::all_prizes_below_object_)("newBanner", &View::new_banner_);
  fields("bracketText", &View::bracket_text_)("rewardViewModel", &View::reward_view_model_);
}

void PrizeItemViewModel::OnModelChanged() {
  const PrizeItemModel& prize = *Model();
  // The state has one value, so one background at most is active, and a reused row loses its
  // former one.
  unlocked_prize_background_->SetActive(prize.state == PrizeItemState::Unlocked);
  locked_prize_background_->SetActive(prize.state == PrizeItemState::Locked);
  current_prize_background_->SetActive(prize.state == PrizeItemState::Current);
  ShowBracket();
  new_banner_->SetActive(prize.is_new_card);
  // The reward is bound and not read once, so a later value of the stream reaches the icon without
  // another change of this row's model.
  if (reward_view_model_) reward_.Set([&] { return ViewModel::Bind(*reward_view_model_, prize.reward); });
}

void PrizeItemViewModel::ShowBracket() {
  // The pairs are temporary copies that the references keep alive to the end of the method.
  const auto& [percentage_min, percentage_max] = std::pair(Model()->percentage_min, Model()->percentage_max);
  const auto& [first, last] = std::pair(Model()->position_min, Model()->position_max);
  const bool has_percentage = percentage_min >= 0 || percentage_max >= 0;
  // If either percentage is 0 or more, the upper one decides, otherwise the last position does. A
  // negative value hides the object.
  all_prizes_below_object_->SetActive((has_percentage ? percentage_max : last) >= 0);
  // Percentages go before positions as soon as one is above 0. An upper end that is not above 0
  // reads as 100: 10 to 25 shows 25, and 50 to 0 shows 100.
  if (percentage_min > 0 || percentage_max > 0) {
    bracket_text_->SetLocalisedText("PERCENTAGE_RANKING", {{"Percentage", percentage_max > 0 ? percentage_max : 100}});
  } else if (first == last) {
    // Equal ends are one place: 3 to 3 shows 3.
    bracket_text_->SetLocalisedText("POSITION_SINGLE", {{"Position", first}});
  } else if (last <= 0) {
    // An open end: 101 to 0 is told by its first place, 101.
    bracket_text_->SetLocalisedText("POSITION_LAST", {{"Position", first}});
  } else {
    bracket_text_->SetLocalisedText("POSITION_RANGE", {{"PositionMin", first}, {"PositionMax", last}});
  }
}

// The stream is cut first. Otherwise a reward that arrives after unloading could fill the icon of
// a row that is already back in the pool.
void PrizeItemViewModel::Release() {
  reward_.Clear();
  reward_view_model_->UnloadResources();
}

void PrizesViewModel::Describe(Fields<PrizesViewModel>& fields) {
  fields("board", &PrizesViewModel::board_)("prizesContentPanel", &PrizesViewModel::prizes_content_panel_);
  fields("clanWidget", &PrizesViewModel::clan_widget_);
}

void PrizesViewModel::OnModelChanged() {
  board_->SetModel(Model());
  // Null on every tab but that of the clans, so a clan from an earlier tab does not stay.
  clan_widget_->SetModel(Model()->current_tab == LeaderboardScreenTab::Clan ? Model()->former_clan : nullptr);
  if (prizes_content_panel_) prizes_.Show(*prizes_content_panel_, Model()->prize_items);
}

}  // namespace OrvikGames::Tamsic
