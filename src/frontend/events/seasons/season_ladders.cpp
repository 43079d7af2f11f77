/*
 * Builds the season screen and keeps it up to date. For the newest form of the opened event it
 * makes the rows once, then combines save data, leaderboard, player id and event state into a new
 * screen model at each change. A SeasonLadder that lives as long as this stream carries the rows
 * from one update to the next. The callbacks in the models lead to the other screens and to the
 * claim requests.
 */
#include "season_ladders.h"

#include "api/records/leaderboards.h"
#include "api/records/live_event_progress.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/state/event_term.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"
#include "ui/dialogs/dialog_content_root.h"

#include "season_ladder.h"
#include "season_progress.h"
#include "season_screen_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

using Board = Shared<const LiveEventLeaderboard>;

// Empty when there is no board yet as well as when the player is not on it.
std::optional<int> PositionOf(const std::string& player_id, const Board& board) {
  const LeaderboardEntry* const entry = board ? board->EntryOfPlayer(player_id) : nullptr;
  return entry ? std::optional(entry->position) : std::nullopt;
}

// Reads the rows as they stand, so the ladder must have climbed with this same save before.
SeasonScreenModel DrawnFrom(const LiveEvent& event, const LiveEventSeasonSaveData& save, const SeasonLadder& ladder) {
  return {.ladder = ladder.Rows(),
          .current_row = ladder.CurrentRow(),
          .season_end_time = event.active_end_time,
          .trophy_count = save.total_trophy_count,
          .has_claimable_rewards = HasRewardsToClaim(*event.season, save),
          .is_tamsic = event.season->is_tamsic};
}

}  // namespace

void SeasonLadders::ShowSeasonScreen(const Event& event, const Event& next_event) {
  ShowDialogParameters screen = ScreenOf(ContentSceneNames::season_screen, CreateSeasonScreenModel(event, next_event));
  // Adds a step of the view in front of a callback that the dialog already has. The old callback
  // is copied into the new one, so it still runs after it has been replaced, and it runs even if
  // no view is found.
  const auto with_view = [](void (SeasonScreenViewModel::*action)(), const ShowDialogParameters::Callback& other) {
    return [=](SceneObject& content) {
      // Hidden objects are searched as well, as the content may not be visible when the callback
      // runs.
      auto* const view = content.FindBelow<SeasonScreenViewModel>(Hidden::Include);
      if (view) (view->*action)();
      other(content);
    };
  };
  screen.configure = with_view(&SeasonScreenViewModel::ScrollToCurrentStage, screen.configure);
  screen.finished = with_view(&SeasonScreenViewModel::UnloadArenaResources, screen.finished);
  dialogs_->ShowDialog(std::move(screen));
}

Observable<Shared<SeasonScreenModel>> SeasonLadders::CreateSeasonScreenModel(const Event& opened,
                                                                             const Event& next_event) {
  const auto create = [=, this](const Event& event) {
    // Made once for each event rather than for each update. A new ladder every time would mean new
    // models for all rows, and the views would draw everything again.
    const auto ladder = std::make_shared<SeasonLadder>(MakeRows(event));
    const auto make = [=, this](const SaveData& known, const Board& board, const std::string& player_id,
                                LiveEvent::State state) {
      // A player without save data is treated as one with a default, empty save, so the rest needs
      // no null checks.
      const SaveData save = known ? known : std::make_shared<const LiveEventSeasonSaveData>();
      const int arena = ArenaIndexFor(*event->season, save->total_trophy_count);
      ladder->Climb(*save, arena, PositionOf(player_id, board));
      const auto model = std::make_shared<SeasonScreenModel>(DrawnFrom(*event, *save, *ladder));
      model->current_arena_index = arena;
      // Relies on the order of the enum: Ended and whatever comes after it count as ended.
      model->has_ended = state >= LiveEvent::State::Ended;
      SetCallbacks(event, next_event, save, *model);
      return model;
    };
    return CombineLatest(state_->GetSeasonSaveData(event->id), state_->GetLeaderboard(event->id), state_->GetPlayerID(),
                         EventTerm(*event).FollowState(*clock_), make);
  };
  return state_->NewestOf(opened) | SwitchMap(create);
}

void SeasonLadders::SetCallbacks(const Event& event, const Event& next_event, const SaveData& save,
                                 SeasonScreenModel& model) {
  const Shared<const Season>& season = event->season;
  // A negative index means that the player is in no arena. Title, picture and info callback then
  // keep their defaults.
  if (const int index = model.current_arena_index; index >= 0) {
    model.current_arena_title = season->arenas[index].title;
    model.current_arena_picture = season->arenas[index].asset_id;
    model.on_info_clicked = [=, this] { OpenInfo(event, index); };
  }
  // The callback holds the save of this update. Each update makes a new model with new callbacks,
  // so the count does not grow stale.
  model.on_trophy_clicked = [=, this] { arenas_->OpenTrophyCountScreen(season, *save); };
  model.on_trophy_reset_info_clicked = [=, this] {
    // The reset concerns the season to come, if one is known, and otherwise the present one.
    arenas_->OpenTrophyResetInfoScreen((next_event ? next_event : event)->season, save->total_trophy_count);
  };
  model.on_claim_all_clicked = [=, this] { requests_->ClaimPrize(event->id, {{.claim_all_stages = true}}); };
}

std::vector<SeasonArenaRows> SeasonLadders::MakeRows(const Event& event) {
  std::vector<SeasonArenaRows> arenas;
  for (int arena = 0; arena < std::ssize(event->season->arenas); ++arena) {
    // The reference holds until the next arena is added, which may move the vector's elements. It
    // is not used beyond its own turn of the loop.
    SeasonArenaRows& rows = arenas.emplace_back(SeasonArenaRows{MakeArena(event, arena), {}});
    for (int stage = 0; stage < std::ssize(rows.arena->arena->stages); ++stage) {
      rows.stages.push_back(MakeStage(event, *rows.arena, stage));
    }
  }
  // Just the very last stage has nothing after it. The last stage of an earlier arena is followed
  // by the next arena and keeps its value.
  if (!arenas.empty() && !arenas.back().stages.empty()) arenas.back().stages.back()->has_next_stage = false;
  return arenas;
}

Shared<SeasonArenaModel> SeasonLadders::MakeArena(const Event& event, int index) {
  const auto model = std::make_shared<SeasonArenaModel>();
  // The pointer leads to the arena but shares ownership of the whole season, so the arena lives as
  // long as the model. It also stays the same in copies of the model, which the views rely on when
  // they compare.
  model->arena = {event->season, &event->season->arenas[index]};
  model->arena_index = index;
  model->is_tamsic = event->season->is_tamsic;
  model->on_arena_clicked = [=, this] { OpenInfo(event, index); };
  model->on_arena_leaderboard_clicked = [=, this] { boards_->ShowLeaderboard(event, std::nullopt); };
  model->on_arena_leaderboard_prize_clicked = [=, this] { boards_->ShowPrizes(event); };
  model->on_arena_modifiers_clicked = [=, this] { rules_->ShowEventModifiersScreen(event, index); };
  return model;
}

Shared<SeasonArenaStageModel> SeasonLadders::MakeStage(const Event& event, const SeasonArenaModel& arena, int index) {
  const auto model = std::make_shared<SeasonArenaStageModel>();
  // Ownership is passed on from the arena's pointer, and so again from the season.
  model->stage = {arena.arena, &arena.arena->stages[index]};
  model->arena_index = arena.arena_index;
  model->stage_index = index;
  model->is_tamsic = arena.is_tamsic;
  // Created once and shared by later copies of the row, so that a new state does not make the view
  // bind its reward tiles again.
  model->rewards = std::make_shared<const SeasonArenaStageModel::Rewards>(
      rewards_->CreateRewardModels(model->stage->unlock_rewards));
  // Names the stage by its indices, and is copied into the callback because it is local to this
  // method.
  const ClaimSeasonArenaStageRequest request = {.arena_index = arena.arena_index, .stage_index = index};
  model->on_arena_stage_clicked = [=, this] { requests_->ClaimPrize(event->id, request); };
  return model;
}

// Serves both the info button of the screen and a click on an arena. The index must lie within the
// season's arenas, as it is not checked here.
void SeasonLadders::OpenInfo(const Event& event, int arena_index) {
  const Season& season = *event->season;
  arenas_->OpenArenaInfoScreen(season.arenas[arena_index], arena_index, season.is_tamsic);
}

}  // namespace OrvikGames::Tamsic
