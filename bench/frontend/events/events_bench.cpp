/*
 * Measures how long an open season or battle pass screen takes to follow a new profile, against
 * drawing that screen again. An event is built in memory and put into the repository, then its
 * dialog is opened, and each win delivers a profile with one more point. Open must come before
 * Draw, which needs the dialog that Open has found.
 */
#include <thread>

#include "api/records/live_events.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/battlepass/battlepass_screens.h"
#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/events/seasons/season_tiles.h"
#include "support/bench_stage.h"
#include "support/open_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// The same ids name the events and the player's progress in them, which is how a win reaches the
// open screen.
constexpr char season_id[] = "season", pass_id[] = "pass";

LiveEvent Running(const char* id) {
  LiveEvent event;
  event.id = id;
  // Both spans reach thirty days back and thirty days ahead, counted in seconds, so the event is
  // running however long the benchmark takes.
  event.start_time_offset = event.active_start_time_offset = -30 * 24 * 3600;
  event.end_time_offset = event.active_end_time_offset = 30 * 24 * 3600;
  return event;
}

// With seven arenas of three stages.
LiveEvent GreatSeason() {
  Season season;
  // The outer loop has no step of its own, since the stages move the count on. Each arena takes
  // 300 trophies, so 2100 give seven arenas, unlocked at 0, 300 and so on to 1800, and the last
  // stage lies at 2000.
  for (int trophies = 0; trophies < 2100;) {
    SeasonArena& arena = season.arenas.emplace_back();
    arena.title = "Arena";
    arena.unlock_value = trophies;
    for (int stage = 0; stage < 3; ++stage, trophies += 100) {
      arena.stages.push_back({"Stage", trophies, {{RewardType::Currency, "CN", trophies}}});
    }
  }
  LiveEvent event = Running(season_id);
  event.season = std::make_shared<const Season>(season);
  return event;
}

// With 28 levels of three tiers on two tracks.
LiveEvent GreatPass() {
  Battlepass pass = {.title = "Pass", .tiers_per_level = 3, .is_uncapped = true};
  for (const char* const id : {"free", "gold"}) {
    BattlepassRewardTrack& track = pass.reward_tracks.emplace_back();
    track.id = track.title = id;
    track.starts_unlocked = true;
    for (int level = 0; level < 28; ++level) {
      const BattlepassReward reward = {{RewardType::Currency, "CN", level + 1}};
      // One copy of the reward for each tier, in step with tiers_per_level.
      track.levels.push_back({{reward, reward, reward}});
    }
  }
  // One entry for each of the 84 tiers of a track, rising from 10 to 840.
  for (int tier = 1; tier <= 28 * 3; ++tier) pass.tier_point_requirements.push_back(tier * 10);
  LiveEvent event = Running(pass_id);
  event.battlepass = std::make_shared<const Battlepass>(pass);
  return event;
}

// The menu with one of these open, in the middle of which the player stands.
class OpenEvent {
 public:
  explicit OpenEvent(const LiveEvent& event) {
    menu_.Repository().SetLiveEvents({.live_events = {{event.id, event}}}, /*future=*/false);
    // Kept as the base that each win copies, so it must be read before the first one.
    profile_ = menu_.Read();
    Win();
  }

  void Open(const std::function<void(const OpenMenu& menu)>& open, const char* dialog) {
    open(menu_);
    // Until all pictures are there, which the server draws meanwhile.
    for (int frame = 0; frame < Rounds(100); ++frame, std::this_thread::sleep_for(20ms)) menu_.engine.RunFrame();
    // Scenes gives the top of the menu, and the dialog is sought below it by name; a wrong name
    // ends in the exception instead of a null dialog in Draw.
    dialog_ = menu_.Get<Scenes>().Find("GameMain")->Top().Find(dialog);
    if (!dialog_) throw std::runtime_error("The dialog has not opened.");
  }

  // Something that the screen shows.
  void Win() {
    const auto profile = std::make_shared<PlayerProfile>(*profile_);
    // The points live outside the base profile, which stays as it was read. The constructor's win
    // brings 501, the next 502, so no two profiles carry the same progress.
    ++points_;
    profile->live_events[season_id].season = {.total_trophy_count = points_, .trophy_total_max = points_};
    profile->live_events[pass_id].battlepass.emplace().xp_earned = points_;
    menu_.Deliver(profile);
    menu_.engine.RunFrame();
  }
  void Draw() { DrawAnew(menu_.engine, *dialog_); }

 private:
  OpenMenu menu_;
  Shared<const PlayerProfile> profile_;
  int points_ = 500;
  const SceneObject* dialog_ = nullptr;
};

// Against drawing once more what is visible.
void CompareWithDrawing(benchmark::State& state, OpenEvent& event) {
  // Nothing needs tidying, since each win differs from the last by itself.
  Compare(
      state, [&] { event.Win(); }, [&] { event.Draw(); }, [] {});
}

void VictoryIntoOpenSeason(benchmark::State& state) {
  OpenEvent season(GreatSeason());
  const auto open = [](const OpenMenu& menu) {
    PresentValue(menu.Get<SeasonTiles>().CreateRankedSummaryModel()).value()->on_season_clicked();
  };
  season.Open(open, "SeasonScreen");
  CompareWithDrawing(state, season);
}
BENCHMARK(VictoryIntoOpenSeason)->Unit(benchmark::kMillisecond);

void VictoryIntoOpenPass(benchmark::State& state) {
  OpenEvent pass(GreatPass());
  pass.Open([](const OpenMenu& menu) { menu.Get<BattlepassScreens>().ShowBattlepassScreen(); }, "BattlepassScreen");
  CompareWithDrawing(state, pass);
}
BENCHMARK(VictoryIntoOpenPass)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
