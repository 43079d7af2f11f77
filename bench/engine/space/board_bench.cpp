#include "engine/scene/stage.h"
#include "support/bare_pictures.h"
#include "support/battle_board.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

// A whole frame of a battle in software, against SDL filling the same pictures with one colour.
void DrawBoard(benchmark::State& state) {
  BenchStage stage("");
  WriteFile(stage.SceneFile().parent_path().parent_path() / "battle/boardCard.xml", BattleBoard::card_file);
  WriteFile(stage.SceneFile(), Format("<scene>{0}</scene>", BattleBoard::objects));
  Engine& engine = stage.GetEngine();
  const SceneObject& top = stage.GetScenes().LoadAtOnce("Bench").Top();
  const auto draw = [&] { DrawAnew(engine, *top.Find("plain")); };
  for (int i = 0; i < 3; ++i) draw();

  BarePictures bare(engine);
  // Only a computer without a graphics card draws so, and pictures take longer than a colour.
  Compare(
      state, draw, [&] { bare.Fill(); }, [] {}, {.aim = 3});
  state.counters["triangles"] = engine.DrawStatistics().triangles;
}
BENCHMARK(DrawBoard);

// The blurred screen behind a dialog that opens, against reading the screen alone.
void BlurScreen(benchmark::State& state) {
  BenchStage stage("<backdrop/>");
  Engine& engine = stage.GetEngine();
  stage.GetScenes().LoadAtOnce("Bench");
  engine.RunFrame();
  // It reads each pixel once more, for which a dialog that opens has the time.
  Compare(
      state, [&] { benchmark::DoNotOptimize(engine.Capture().Shrunk(72, 128).Blurred()); },
      [&] { benchmark::DoNotOptimize(engine.Capture()); }, [] {}, {.aim = 4});
}
BENCHMARK(BlurScreen);

}  // namespace
}  // namespace OrvikGames::Tamsic
