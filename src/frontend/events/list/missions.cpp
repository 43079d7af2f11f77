/*
 * Builds the models of missions for the list and the dialog, and acts on clicks. For both, the
 * rewards' streams are created once; then CombineLatest joins the save data with the state from
 * EventTerm and makes a fresh model when either changes. MissionProgress does the arithmetic of
 * scores that both share. A click goes by the model it came from: it dismisses, claims or opens
 * the dialog.
 */
#include "missions.h"

#include <algorithm>

#include "api/records/live_event_progress.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {
namespace {

using MissionSave = Shared<const LiveEventMissionSaveData>;

// Older missions name their reward by its kind of amount.
Reward RewardOf(const MissionRewardStage& stage) {
  // Takes the first entry and no more. The amounts must not be empty, which is checked before each
  // call.
  const auto first = [](RewardType type, const Amounts& amounts) {
    const auto& [id, count] = *amounts.begin();
    return Reward{type, id, count};
  };
  if (stage.type != RewardType::None) return {stage.type, stage.id, stage.count};
  if (!stage.items.empty()) return first(RewardType::Character, stage.items);
  if (!stage.currency.empty()) return first(RewardType::Currency, stage.currency);
  return {RewardType::Currency, CurrencyIds::coins, 0};
}

// None belongs here because it is the stage's own type that is passed, and RewardOf turns a stage
// of that type into Character or Currency.
bool IsShownAsCard(RewardType type) {
  return type == RewardType::None || type == RewardType::Currency || type == RewardType::Character;
}

// What can be claimed, or else the next one to reach.
std::size_t ShownTier(const MissionSummaryModel& mission) {
  // Needs at least one tier, or the upper bound falls below the lower. With tier 1 of 3 reached,
  // an unclaimed prize shows tier 1, otherwise tier 2; beyond the last tier it stays at the last.
  const int tier = mission.current_tier + (mission.has_rewards_to_claim ? 0 : 1);
  return static_cast<std::size_t>(std::clamp(tier, 0, mission.num_tiers - 1));
}

MissionSummaryModel SummaryOf(const LiveEvent& event, const MissionSave& save, LiveEvent::State state) {
  MissionSummaryModel model = {MissionProgress(event, save.get(), state)};
  model.subtitle = event.mission->subtitle;
  // Tier 2 reached and tier 0 claimed leaves something to claim; without save data there is
  // nothing.
  model.has_rewards_to_claim = save && save->last_tier_claimed < save->current_tier;
  return model;
}

MissionScreenModel ScreenOf(const LiveEvent& event, const MissionSave& save, LiveEvent::State state) {
  const Mission& mission = *event.mission;
  MissionScreenModel model = {MissionProgress(event, save.get(), state)};
  model.description = mission.description;
  model.campaign_name = mission.campaign_name;
  model.goal = mission.goal;
  model.boost_keywords = mission.score_modifier_keywords;
  model.boost_value = mission.score_modifier_boost;
  return model;
}

}  // namespace

MissionProgress::MissionProgress(const LiveEvent& event, const LiveEventMissionSaveData* save, LiveEvent::State state)
    : title(event.mission->title), term(event), state(state) {
  const std::vector<MissionRewardStage>& tiers = event.mission->rewards;
  num_tiers = static_cast<int>(tiers.size());
  if (save) {
    current_score = save->current_score;
    current_tier = save->current_tier;
  }
  // Without tiers there is no range to clamp to, and both target scores stay 0.
  if (num_tiers == 0) return;
  const auto target = [&](int tier) { return tiers[std::clamp(tier, 0, num_tiers - 1)].target; };
  if (current_tier >= 0) current_tier_score = target(current_tier);
  // Clamped, so at the last tier both scores are the same target. With targets 100, 250 and 600,
  // tier -1 gives 0 and 100, tier 0 gives 100 and 250.
  next_tier_score = target(current_tier + 1);
}

float MissionProgress::Share(float offset) const {
  if (current_score >= next_tier_score) return 1;
  if (current_score <= current_tier_score) return 0;
  const auto gained = static_cast<float>(current_score - current_tier_score);
  // Here the score lies strictly between the two targets, so the divisor is above 0. From 100 to
  // 250 with an offset of 0.1, a score of 175 gives 0.1 + 0.5 * 0.9 = 0.55.
  return offset + gained / static_cast<float>(next_tier_score - current_tier_score) * (1 - offset);
}

Observable<Shared<MissionSummaryModel>> Missions::CreateMissionSummaryModel(const Shared<const LiveEvent>& live_event) {
  const std::vector<MissionRewardStage>& tiers = live_event->mission->rewards;
  // Created outside make, so that successive models carry the same streams and FollowedStream can
  // keep the reward it shows.
  std::vector<Observable<Shared<RewardModel>>> rewards;
  for (const MissionRewardStage& tier : tiers) {
    rewards.push_back(rewards_->CreateRewardModel(RewardOf(tier), {.always_hide_amount = true}));
  }
  // The tiers are held by reference; the closure's own copy of live_event keeps the event they are
  // reached through alive.
  const auto make = [=, this, &tiers](const MissionSave& save, LiveEvent::State state) {
    const auto model = std::make_shared<MissionSummaryModel>(SummaryOf(*live_event, save, state));
    if (!tiers.empty()) {
      // ShownTier reads has_rewards_to_claim, so SummaryOf must have set it by now.
      model->reward_model = rewards[ShownTier(*model)];
      model->use_card_reward_model = IsShownAsCard(tiers[ShownTier(*model)].type);
    }
    // A plain pointer, since with a shared one the model would own itself through its delegate and
    // never be freed.
    model->on_mission_clicked = [=, this, mission = model.get()] { OnClicked(live_event, *mission); };
    return model;
  };
  return CombineLatest(state_->GetMissionSaveData(live_event->id), EventTerm(*live_event).FollowState(*clock_), make);
}

void Missions::OnClicked(const Shared<const LiveEvent>& live_event, const MissionSummaryModel& mission) {
  // Tested first, so a finished mission is dismissed even if a prize was left unclaimed.
  if (mission.state == LiveEvent::State::Finished) {
    requests_->DismissLiveEvent(live_event->id);
  } else if (mission.has_rewards_to_claim) {
    requests_->ClaimPrize(live_event->id);
  } else {
    dialogs_->ShowDialog(DialogOf(ContentSceneNames::mission_screen, CreateMissionScreenModel(live_event)));
  }
}

Observable<Shared<MissionScreenModel>> Missions::CreateMissionScreenModel(const Shared<const LiveEvent>& live_event) {
  // TiersOf runs once; make copies its tiers, so marking them as claimed leaves the originals
  // unclaimed for the next model.
  const auto make = [live_event, tiers = TiersOf(*live_event->mission)](const MissionSave& save,
                                                                        LiveEvent::State state) {
    const auto model = std::make_shared<MissionScreenModel>(ScreenOf(*live_event, save, state));
    for (const MissionRewardModel& tier : tiers) {
      model->mission_rewards.push_back(std::make_shared<MissionRewardModel>(tier));
      // Claims count upwards: a last_tier_claimed of 1 marks tiers 0 and 1.
      model->mission_rewards.back()->claimed = save && save->last_tier_claimed >= tier.tier;
    }
    return model;
  };
  return CombineLatest(state_->GetMissionSaveData(live_event->id), EventTerm(*live_event).FollowState(*clock_), make);
}

std::vector<MissionRewardModel> Missions::TiersOf(const Mission& mission) const {
  std::vector<MissionRewardModel> tiers;
  for (const MissionRewardStage& stage : mission.rewards) {
    // The size before push_back is the index of the tier about to be added.
    const int tier = static_cast<int>(tiers.size());
    tiers.push_back({.tier = tier,
                     .num_tiers = static_cast<int>(mission.rewards.size()),
                     .score_required = stage.target,
                     .reward_model = rewards_->CreateRewardModel(RewardOf(stage)),
                     .alt_background_colour = tier % 2 == 1});
  }
  return tiers;
}

}  // namespace OrvikGames::Tamsic
