/*
 * Fills a tile of the rank-up summary when its model changes, using the inherited parts for the
 * picture and its own label and amount for the rest.
 */
#include "rank_up_reward_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void RankUpRewardViewModel::Describe(Fields<RankUpRewardViewModel>& fields) {
  using View = RankUpRewardViewModel;
  fields.Inherit<RankUpRewardParts>();
  fields("rewardLabel", &View::reward_label_)("rewardAmountText", &View::reward_amount_text_);
  fields("rewardAmountLayout", &View::reward_amount_layout_);
}

void RankUpRewardViewModel::OnModelChanged() {
  using enum RankUpRewardType;
  const RankUpRewardModel& reward = *Model();
  ShowPicture(reward);
  // "Wildcards" alone would not say what is new about them.
  const bool is_wildcard = reward.reward_type == WildcardChance || reward.reward_type == WildcardCaps;
  // Raised wildcard limits, for example, are labelled with "WILDCARD_RANK_UP_2" here, where their
  // title would be "WILD_CARDS".
  ShowText(reward_label_, is_wildcard ? DescriptionOf(reward) : TitleOf(reward), reward.localisations);
  // The number is set for each reward, but its layout appears for currencies alone. Deck points
  // show theirs in the picture.
  reward_amount_text_->SetLocalisedParams({{"Number", reward.amount}});
  reward_amount_layout_->SetActive(reward.reward_type == Currency);
}

}  // namespace OrvikGames::Tamsic
