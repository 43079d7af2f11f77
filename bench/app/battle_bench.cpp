#include <thread>

#include "app/game.h"
#include "engine/loop/clock.h"
#include "engine/runtime/engine.h"
#include "engine/scene/scenes.h"
#include "engine/time/manual_time.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "server/battle/batches.h"
#include "support/battles.h"
#include "support/compare.h"
#include "support/fake_battle_service.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// The screen of a battle, on a window so small that drawing hardly counts, and with clips that are over at once.
class OpenBattle {
 public:
  OpenBattle() {
    RunUntil([this] { return scenes_.Find("GameMain") && !scenes_.Find("GameInit"); });
    Container& services = scenes_.Find("Entry")->GetContainer();
    binding_ = services.Bind<IBattleService>(&battles_);
    const auto options =
        std::make_shared<BattleStartOptions>("deck_war", FindMatchResponse{}, GameMode::War, false, false);
    services.Resolve<IGameStateService>()->StartBattle(options);
    RunUntil([this] { return scenes_.Find("Battle") && !scenes_.Find("GameMain"); });
    battles_.options.OnNext(options);
    battles_.join_completed.OnNext({});
    services.Resolve<Clock>()->SetScale(Clock::max_scale);
  }

  // To the end of all that it brings.
  void Play(const BattleState& state) {
    const auto next = std::make_shared<BattleState>(state);
    next->update_index = ++index_;
    next->battle_end = nullptr;
    next->input_required = nullptr;
    battles_.states.OnNext(next);
    while (battles_.index.Value() != index_) RunFrame();
  }

 private:
  void RunFrame() {
    time_->Advance(20ms);
    engine_.RunFrame();
  }
  // The launch waits for other threads.
  void RunUntil(const std::function<bool()>& condition) {
    for (; !condition(); std::this_thread::sleep_for(1ms)) RunFrame();
  }

  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  const TemporaryFolder home_;
  FakeBattleService battles_;
  Engine engine_{TamsicGame({.config_overrides = {{R"({"inAppMessages":{"isEnabled":false}})"}}}),
                 {.headless = true, .size = Vec2{27, 48}, .data_folder = home_.Path(), .time = time_}};
  const Scenes& scenes_ = *engine_.Services().Resolve<Scenes>();
  Subscription binding_;
  int index_ = 0;
};

// A long battle, state after state through loop, models and boards, against reading each state alone.
void FastForward(benchmark::State& state) {
  const std::vector<BattleState> battle = RecordLongBattle();
  std::vector<Json> documents;
  for (BattleState snapshot : battle) {
    snapshot.character_data = nullptr;
    documents.push_back(ToJson(snapshot));
  }
  OpenBattle screen;
  std::size_t next = 0;
  const auto play = [&] { screen.Play(battle[next]); };
  const auto read = [&] { benchmark::DoNotOptimize(FromJson<BattleState>(documents[next])); };
  Compare(state, play, read, [&] { next = (next + 1) % battle.size(); });
}
BENCHMARK(FastForward)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
