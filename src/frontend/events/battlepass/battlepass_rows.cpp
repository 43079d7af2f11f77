/*
 * Turns the player's progress on a battle pass into the row models of its list: a heading for each
 * level, its tiers below and at the end the treasury, if there is one. Update first describes the
 * rows as plain Content values, and makes a new model only where the value at an index has
 * changed. The Make overloads read from event_ what Content doesn't hold. FindCurrentRow then
 * works on the new contents_.
 */
#include "battlepass_rows.h"

#include <algorithm>
#include <utility>

#include "engine/reactive/reactive.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/state/live_event_requests.h"

namespace OrvikGames::Tamsic {

const std::vector<Shared<BattlepassRowModel>>& BattlepassRows::Update(const BattlepassProgress& progress) {
  // event_ is replaced ahead of the calls to Make that read it. If the event has changed, before
  // is empty, so that no row made for the old event, with its id in the click handlers, is kept.
  const std::vector<Content> before =
      std::exchange(event_, progress.event) == progress.event ? std::exchange(contents_, {}) : std::vector<Content>();
  contents_ = progress.event ? ContentsOf(progress) : std::vector<Content>();
  // Added rows are null until the loop fills them: from 5 to 7 contents, indexes 5 and 6 have no
  // counterpart in before and so are made.
  rows_.resize(contents_.size());
  for (std::size_t i = 0; i < contents_.size(); ++i) {
    if (i < before.size() && before[i] == contents_[i]) continue;
    rows_[i] = std::visit([this](const auto& content) { return Make(content); }, contents_[i]);
  }
  current_row_ = FindCurrentRow(progress.points);
  return rows_;
}

std::vector<BattlepassRows::Content> BattlepassRows::ContentsOf(const BattlepassProgress& progress) {
  std::vector<Content> contents;
  int level = -1;
  for (const BattlepassStep& step : StepsOf(progress.Pass())) {
    if (std::exchange(level, step.level) != step.level) {
      // Only the first closed level carries the time: with open_levels 2, levels 0 and 1 are open
      // and level 2 gets next_opening.
      contents.emplace_back(Level{level, level == progress.open_levels ? progress.next_opening : std::nullopt});
    }
    contents.emplace_back(ContentOf(progress, step));
  }
  const auto& treasury = progress.Pass().treasury;
  if (treasury && treasury->num_tiers > 0) contents.emplace_back(progress.treasury);
  return contents;
}

BattlepassRows::Tier BattlepassRows::ContentOf(const BattlepassProgress& progress, const BattlepassStep& step) {
  Tier tier = {step, step.ProgressOf(progress.points), {}};
  // In the order of reward_tracks, since Make pairs tracks[i] with rewards[i].
  for (const auto& track : progress.Pass().reward_tracks) tier.rewards.push_back(progress.StateOf(track, step));
  return tier;
}

// The heading above the first tier that has not been reached.
int BattlepassRows::FindCurrentRow(int points) const {
  int heading = 0;
  for (int row = 0; row < std::ssize(contents_); ++row) {
    if (std::holds_alternative<Level>(contents_[row])) heading = row;
    const Tier* const tier = std::get_if<Tier>(&contents_[row]);
    // A goal met exactly is reached: with a goal of 20, then a heading in row 3 and a goal of 30
    // below it, 20 points give row 3.
    if (tier && points < tier->step.goal) return heading;
  }
  // With all goals reached this is the last row; without rows it is 0 instead of -1.
  return std::max(static_cast<int>(contents_.size()) - 1, 0);
}

Shared<BattlepassRowModel> BattlepassRows::Make(const Level& level) const {
  const auto model = std::make_shared<BattlepassLevelModel>();
  model->level_number = level.index + 1;
  model->unlock_time = level.unlock_time;
  return model;
}

Shared<BattlepassRowModel> BattlepassRows::Make(const Tier& tier) const {
  const auto model = std::make_shared<BattlepassTierModel>();
  model->stage_progress = tier.progress;
  model->tier_number = tier.step.tier;
  const auto& tracks = event_->battlepass->reward_tracks;
  for (std::size_t i = 0; i < tracks.size(); ++i) {
    model->battlepass_reward_models.push_back(MakeReward(tracks[i], tier.step, tier.rewards[i]));
  }
  return model;
}

Shared<BattlepassRowModel> BattlepassRows::Make(const TreasuryProgress& treasury) const {
  const auto model = std::make_shared<BattlepassTreasuryModel>();
  model->progress = treasury.progress;
  model->claimed = treasury.claimed;
  model->available = treasury.available;
  model->claimable = treasury.claimable;
  model->description = event_->battlepass->treasury->description;
  // Holds the requests and a copy of the id, not this, so that a click doesn't depend on the rows
  // object.
  model->on_treasury_claim_clicked +=
      [requests = &requests_, id = event_->id] { requests->ClaimBattlepassPrizes(id, {.claim_treasury = true}); };
  return model;
}

Observable<Shared<BattlepassRewardModel>> BattlepassRows::MakeReward(const BattlepassRewardTrack& track,
                                                                     const BattlepassStep& step,
                                                                     const BattlepassRewardState& state) const {
  const auto model = std::make_shared<BattlepassRewardModel>();
  model->claimable = state.claimable;
  model->locked = state.locked;
  model->on_reward_clicked +=
      [requests = &requests_, id = event_->id, body = ClaimBattlepassRequest{step.level, step.tier, track.id}] {
        requests->ClaimBattlepassPrizes(id, body);
      };
  const auto complete = [model](const Shared<RewardModel>& reward) {
    model->reward_model = reward;
    return model;
  };
  const BattlepassReward* const reward = RewardAt(track, step);
  // A track without a reward at this step still gets a model, made from a default reward, so that
  // each track keeps its place in the row.
  return rewards_.CreateRewardModel(reward ? *reward : BattlepassReward(), {.prize_claimed = state.claimed}) |
         Map(complete);
}

}  // namespace OrvikGames::Tamsic
