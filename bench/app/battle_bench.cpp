#include <algorithm>

#include "engine/loop/clock.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "server/battle/batches.h"
#include "support/battles.h"
#include "support/bench_stage.h"
#include "support/compare.h"
#include "support/fake_battle_service.h"
#include "support/small_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// The screen of a battle.
class OpenBattle {
 public:
  explicit OpenBattle(double speed) {
    const Scenes& scenes = *GetEngine().Services().Resolve<Scenes>();
    Container& services = scenes.Find("Entry")->GetContainer();
    binding_ = services.Bind<IBattleService>(&battles_);
    const auto options =
        std::make_shared<BattleStartOptions>("deck_war", FindMatchResponse{}, GameMode::War, false, false);
    services.Resolve<IGameStateService>()->StartBattle(options);
    menu_.RunUntil([&] { return scenes.Find("Battle") && !scenes.Find("GameMain"); });
    battles_.options.OnNext(options);
    battles_.join_completed.OnNext({});
    speed_ = speed;
  }

  // To the end of all that it brings.
  void Play(
      const BattleState& state, const std::function<void()>& on_frame = [] {}) {
    const auto next = std::make_shared<BattleState>(state);
    next->update_index = ++index_;
    next->battle_end = nullptr;
    next->input_required = nullptr;
    battles_.states.OnNext(next);
    while (battles_.index.Value() != index_) {
      // The battle has a speed of its own.
      GetEngine().Services().Resolve<Clock>()->SetScale(speed_);
      menu_.RunFrame();
      on_frame();
    }
  }
  Engine& GetEngine() { return menu_.GetEngine(); }
  const SceneObject& Table() { return *GetEngine().Services().Resolve<Scenes>()->Find("Battle")->Top().Find("table"); }
  void SetSpeed(double speed) { speed_ = speed; }

 private:
  FakeBattleService battles_;
  SmallMenu menu_;
  double speed_ = 1;
  Subscription binding_;
  int index_ = 0;
};

// A long battle, state after state through loop, models and boards, against reading each state and drawing the board.
void FastForward(benchmark::State& state) {
  const std::vector<BattleState> battle = RecordLongBattle();
  std::vector<Json> documents;
  for (BattleState snapshot : battle) {
    snapshot.character_data = nullptr;
    documents.push_back(ToJson(snapshot));
  }
  // On a window so small that drawing hardly counts, and with clips that are over at once.
  OpenBattle screen(Clock::max_scale);
  const SceneObject& table = screen.Table();
  std::size_t next = 0;
  const auto play = [&] { screen.Play(battle[next]); };
  const auto read_and_draw = [&] {
    benchmark::DoNotOptimize(FromJson<BattleState>(documents[next]));
    DrawAnew(screen.GetEngine(), table);
  };
  // Most states take three frames, since their clips begin in one and end in the next.
  Compare(state, play, read_and_draw, [&] { next = (next + 1) % battle.size(); }, {.aim = 4});
}
BENCHMARK(FastForward)->Unit(benchmark::kMicrosecond);

// That this thread has worked, since the longest of many frames would else be the one that others have held up.
double Milliseconds() {
  return SecondsOn(Terms().clock) * 1e3;
}

// In a few words.
std::string NewsOf(const BattleState& before, const BattleState& now) {
  std::string news;
  const auto add = [&](std::string_view what) { news += Format("{0}{1}", news.empty() ? "" : ", ", what); };
  if (!HaveSameId(before.move_selected, now.move_selected)) add("a move");
  if (!HaveSameId(before.end_of_turn_boost, now.end_of_turn_boost)) add("a boost");
  for (std::size_t team = 0; team < now.teams.size(); ++team) {
    const std::vector<CharacterState>&old_deck = before.teams[team].player_deck, &deck = now.teams[team].player_deck;
    for (std::size_t card = 0; card < deck.size(); ++card) {
      if (!HaveSameId(old_deck[card].last_attack, deck[card].last_attack)) add("an attack");
      if (!HaveSameId(old_deck[card].last_ready, deck[card].last_ready)) add("a ready");
      if (deck[card].active_effect) add("an effect");
    }
  }
  return news.empty() ? "figures" : news;
}

bool IsFull(const BattleState& state) {
  return std::ranges::all_of(state.teams,
                             [](const TeamState& team) { return std::ranges::count(team.active_cards, -1) == 0; });
}

// The longest frame of a round with six cards on the board, in software, against a whole frame of the same board at
// rest. The median of all frames tells whether it stands alone.
void LongestFrame(benchmark::State& state) {
  const std::vector<BattleState> battle = RecordLongBattle();
  const std::ptrdiff_t length = Rounds(16);
  const std::ptrdiff_t begin = std::ranges::find_if(battle, IsFull) - battle.begin();
  for (auto _ : state) {
    OpenBattle screen(Clock::max_scale);
    Engine& engine = screen.GetEngine();
    for (std::ptrdiff_t i = 0; i < begin; ++i) screen.Play(battle[i]);
    engine.Resize({1080, 1920});
    screen.Play(battle[begin]);
    screen.SetSpeed(1);
    double longest = 0;
    std::string news;
    std::vector<double> frames;
    for (std::ptrdiff_t i = begin + 1; i <= begin + length; ++i) {
      double last = Milliseconds();
      screen.Play(battle[i], [&] {
        const double now = Milliseconds(), milliseconds = now - std::exchange(last, now);
        frames.push_back(milliseconds);
        if (milliseconds <= longest) return;
        longest = milliseconds;
        news =
            Format("{0}: {1}; {2} triangles", i, NewsOf(battle[i - 1], battle[i]), engine.DrawStatistics().triangles);
      });
    }
    const int rests = Rounds(20);
    const double start = Milliseconds();
    for (int i = 0; i < rests; ++i) DrawAnew(engine, screen.Table());
    const double rest = (Milliseconds() - start) / rests;
    std::ranges::nth_element(frames, frames.begin() + std::ssize(frames) / 2);
    // What a blow sets off covers the whole board once more.
    Report(state, longest / rest, {.aim = 3});
    state.counters["ms"] = longest;
    state.counters["median"] = frames[frames.size() / 2];
    state.counters["rest"] = rest;
    state.SetLabel(news);
  }
}
BENCHMARK(LongestFrame)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace OrvikGames::Tamsic
