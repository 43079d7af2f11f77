#include "support/bench_stage.h"
#include "support/open_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// Against reading it into its record alone. What readers have put off to the next frame must not pile up.
void ProfileToAllReaders(benchmark::State& state) {
  OpenMenu menu;
  Compare(
      state, [&] { menu.Deliver(); }, [&] { menu.Read(); }, [&] { menu.engine.RunFrame(); });
}
BENCHMARK(ProfileToAllReaders)->Unit(benchmark::kMicrosecond);

// With the frame that shows it, against one that draws the same menu and has nothing new.
void ProfileOntoTheScreen(benchmark::State& state) {
  OpenMenu menu;
  const SceneObject& icon = *menu.engine.Services().Resolve<Scenes>()->Find("GameMain")->Top().Find("xpIcon");
  const auto show = [&] {
    menu.Deliver();
    menu.engine.RunFrame();
  };
  const auto draw = [&] { DrawAnew(menu.engine, icon); };
  Compare(state, show, draw, [] {});
}
BENCHMARK(ProfileOntoTheScreen)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
