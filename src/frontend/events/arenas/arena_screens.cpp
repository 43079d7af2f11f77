/*
 * Works out which arena a number of trophies reaches and which trophies count, and builds the
 * dialogs that tell a player about a season. Each dialog is a scene name with a stream of its
 * model. Where there are rewards, the stream waits for their models and joins them to what is
 * already known; otherwise it yields one finished model. The Open functions show their dialog and
 * return at once, while the reveal of rewards hands back a routine that the caller can wait for.
 */
#include "frontend/events/arenas/arena_screens.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "api/records/player_events.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/element_at.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/rewards/reward_model.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/shown_dialog.h"

#include "arena_models.h"
#include "season_trophy_count_model.h"
#include "season_trophy_reset_model.h"

namespace OrvikGames::Tamsic {
namespace {

using RewardModels = std::vector<Shared<RewardModel>>;

// A negative position means no place on the leaderboard and becomes an empty optional. 0 is the
// best place, so it has to be kept.
Shared<SeasonRewardsModel> ModelOf(const AwardItemsEvent& award, const RewardModels& rewards) {
  const int position = award.tournament_position;
  return std::make_shared<SeasonRewardsModel>(
      SeasonRewardsModel{.trophy_count = award.trophy_count,
                         .leaderboard_position = position >= 0 ? std::optional(position) : std::nullopt,
                         .asset_id = award.campaign_asset_id,
                         .rewards = rewards});
}

}  // namespace

int ArenaIndexFor(const Season& season, int trophies) {
  int index = season.arenas.empty() ? -1 : 0;
  for (int i = 0; i < std::ssize(season.arenas); ++i) {
    // The last match wins, so the arenas must be sorted by rising unlock value. With 0, 100 and
    // 300, a player with 250 trophies gets index 1. One who is below even the first value keeps
    // the 0 from above.
    if (season.arenas[i].unlock_value <= trophies) index = i;
  }
  return index;
}

std::string ArenaPictureFor(const Season& season, int trophies) {
  // Without arenas the index is -1, and this relies on At to give null for it.
  const SeasonArena* const arena = At(season.arenas, ArenaIndexFor(season, trophies));
  return arena ? arena->asset_id : "";
}

int CountingTrophies(const OrderedMap<Faction, int>& trophies, int faction_count) {
  std::vector<int> counts;
  for (const auto& [faction, count] : trophies) {
    // Trophies under Invalid belong to no faction and must not take up one of the counting places.
    if (faction != Faction::Invalid) counts.push_back(count);
  }
  std::ranges::sort(counts, std::greater());
  // With counts of 50, 30 and 20 and two factions, 50 and 30 stay and the sum is 80. A negative
  // number is raised to 0 before it becomes unsigned, or else it would turn huge and let all of
  // them count. The upper bound keeps the list from growing.
  counts.resize(std::clamp<std::size_t>(std::max(faction_count, 0), 0, counts.size()));
  return std::accumulate(counts.begin(), counts.end(), 0);
}

void ArenaScreens::OpenArenaInfoScreen(const SeasonArena& arena, int index, bool is_tamsic) const {
  const ArenaInformationScreenModel known = {.arena_index = index,
                                             .title = arena.title,
                                             .description = arena.description,
                                             .asset_id = arena.asset_id,
                                             .is_tamsic = is_tamsic};
  // Holds a copy of what is known, since the rewards may arrive after this function has returned
  // and its references are gone. Each call makes a new model, so one that is already on show does
  // not change.
  const auto make = [known](const RewardModels& rewards) {
    const auto model = std::make_shared<ArenaInformationScreenModel>(known);
    model->rewards = rewards;
    return model;
  };
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::arena_info_screen,
                                CombineLatest(rewards_->CreateRewardModels(arena.season_end_reward)) | Map(make)));
}

void ArenaScreens::OpenTrophyCountScreen(const Shared<const Season>& season,
                                         const LiveEventSeasonSaveData& save) const {
  const auto model = std::make_shared<SeasonTrophyCountModel>(
      SeasonTrophyCountModel{.faction_trophy_count = save.faction_trophy_count,
                             .contributing_faction_count = season->contributing_faction_count,
                             .asset_id = ArenaPictureFor(*season, save.total_trophy_count),
                             .is_tamsic = season->is_tamsic});
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::trophy_count_screen, Return(model)));
}

void ArenaScreens::OpenTrophyResetInfoScreen(const Shared<const Season>& new_season, int current_trophy_count) const {
  const auto model = std::make_shared<SeasonTrophyResetModel>(*new_season, current_trophy_count);
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::season_trophy_reset_screen, Return(model)));
}

Routine ArenaScreens::RevealSeasonRewards(const Shared<const AwardItemsEvent>& award) const {
  // An empty routine has nothing to wait for, so no dialog opens.
  if (!award->rewards || award->rewards->empty()) return {};
  // Shares ownership of the award, which is read only when the reward models are there.
  const auto make = [award](const RewardModels& rewards) { return ModelOf(*award, rewards); };
  ShowDialogParameters parameters = DialogOf(ContentSceneNames::season_reward_screen,
                                             CombineLatest(rewards_->CreateRewardModels(*award->rewards)) | Map(make));
  // That of another season may still be closing.
  parameters.allow_duplicates_in_queue = parameters.allow_duplicates_in_stack = true;
  return ShowUntilClosed(*dialogs_, std::move(parameters));
}

}  // namespace OrvikGames::Tamsic
