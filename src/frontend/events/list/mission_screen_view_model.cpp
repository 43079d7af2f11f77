/*
 * Fills the mission dialog and its rows, one for each tier. MissionScreenViewModel writes the
 * texts, progress and timer, then hands the tier models to pooled rows, which
 * MissionRewardViewModel draws. A row's reward comes by a stream of its own, which Release ends
 * when the row goes back to the pool.
 */
#include "mission_screen_view_model.h"

#include "engine/localisation/text_tables.h"
#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "engine/text/letter_case.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/reward_view_model.h"
#include "ui/controls/progress_bar.h"

#include "event_timer.h"

namespace OrvikGames::Tamsic {

void MissionRewardViewModel::Describe(Fields<MissionRewardViewModel>& fields) {
  using Self = MissionRewardViewModel;
  fields.Inherit<MissionTierParts>()("scoreText", &Self::score_text_)("reward", &Self::reward_);
  fields("claimedImage", &Self::claimed_image_)("backgroundImage", &Self::background_image_);
  fields("backgroundColour", &Self::background_colour_)("backgroundAltColour", &Self::background_alt_colour_);
}

void MissionRewardViewModel::OnModelChanged() {
  const MissionRewardModel& tier = *Model();
  ShowTier(tier.tier, tier.num_tiers);
  score_text_->SetAmount(tier.score_required);
  // A redraw with the same stream leaves the binding alone, so a tier that becomes claimed does
  // not start its reward anew.
  if (reward_) reward_model_.Follow(*reward_, tier.reward_model);
  claimed_image_->SetActive(tier.claimed);
  background_image_->SetColour(tier.alt_background_colour ? background_alt_colour_ : background_colour_);
}

void MissionRewardViewModel::Release() {
  // Stopped before unloading, so that no further model reaches the emptied reward. Stop also
  // forgets the source; otherwise a reused row would take the same stream for one already bound.
  reward_model_.Stop();
  reward_->UnloadResources();
}

void MissionScreenViewModel::Describe(Fields<MissionScreenViewModel>& fields) {
  using Self = MissionScreenViewModel;
  fields.Inherit<MissionTierParts>()("titleText", &Self::title_text_)("descriptionText", &Self::description_text_);
  fields("scoreText", &Self::score_text_)("campaignText", &Self::campaign_text_);
  fields("boost", &Self::boost_)("boostText", &Self::boost_text_);
  fields("missionTimer", &Self::mission_timer_)("progressBar", &Self::progress_bar_);
  fields("fillAmountOffset", &Self::fill_amount_offset_)("missionLayout", &Self::mission_layout_);
}

void MissionScreenViewModel::OnModelChanged() {
  const MissionScreenModel& mission = *Model();
  title_text_->SetKeyOrText(mission.title);
  description_text_->SetKeyOrText(mission.description);
  // False once the last target is reached, as next_tier_score then stays there: 600 of 600 shows
  // 600, while 175 of 250 shows 175/250.
  const bool goes_on = mission.current_score < mission.next_tier_score;
  score_text_->SetUnlocalisedText(goes_on ? Format("{0}/{1}", mission.current_score, mission.next_tier_score)
                                          : ToText(mission.current_score));
  // Before the first tier current_tier is -1, so the number reads 0.
  ShowTier(mission.current_tier, mission.num_tiers);
  progress_bar_->SetProgress(mission.Share(fill_amount_offset_));
  boost_->SetActive(!mission.boost_keywords.empty());
  // Rounded, with ties to the even number: 0.2 gives 20, and 0.125, which is 12.5, gives 12.
  const int percent = ToInt(RoundToEven(mission.boost_value * 100));
  boost_text_->SetLocalisedText("MISSION_BOOST", {{"Keyword", KeywordsText()}, {"Value", percent}});
  campaign_text_->SetUnlocalisedText(GoalText());
  // With false, an ended mission reads as expired here rather than counting down to its expiry.
  mission_timer_->Show(mission.term, mission.state, /*has_rewards_to_claim=*/false);
  rewards_.Show(*mission_reward_pool_, *mission_layout_, mission.mission_rewards);
}

std::string MissionScreenViewModel::KeywordsText() const {
  std::string all;
  for (const std::string& keyword : Model()->boost_keywords) {
    // The keyword "fire" looks for KEYWORD_FIRE. If that is unknown, MISSING_STRING takes its
    // place; if that is absent too, the keyword is left out together with its comma.
    const std::string* const name = texts_->Find("KEYWORD_" + UpperCased(keyword));
    const std::string* const text = name ? name : texts_->Find("MISSING_STRING");
    if (text) all += (all.empty() ? "" : ", ") + *text;
  }
  return all;
}

// Names the campaign also if the backend has sent the goal itself in place of a key.
std::string MissionScreenViewModel::GoalText() const {
  const auto translated = [this](const std::string& key) {
    const std::string* const text = texts_->Find(key);
    return text ? *text : key;
  };
  const std::string campaign = translated(Model()->campaign_name);
  // The goal is translated before it is filled, as the parameter stands in the translated text.
  return FillParameters(translated(Model()->goal), [&](std::string_view name) {
    return name == "Campaign" ? std::optional(campaign) : std::nullopt;
  });
}

}  // namespace OrvikGames::Tamsic
