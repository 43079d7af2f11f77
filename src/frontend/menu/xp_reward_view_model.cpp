/*
 * Writes the amount of experience into the badge's text, as the parameter "Number" of a localised
 * wording that is set elsewhere.
 */
#include "xp_reward_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void XPRewardViewModel::Describe(Fields<XPRewardViewModel>& fields) {
  fields("xpRewardText", &XPRewardViewModel::xp_reward_text_);
}

void XPRewardViewModel::SetReward(int xp_reward) {
  xp_reward_text_->SetLocalisedParams({{"Number", xp_reward}});
}

}  // namespace OrvikGames::Tamsic
