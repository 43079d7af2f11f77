#include <vector>

#include <SDL.h>

#include "engine/scene/stage.h"
#include "engine/ui/canvases.h"
#include "engine/ui/image.h"
#include "support/battle_board.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

// Two triangles for each picture of the board, as the screen takes them.
std::vector<SDL_Vertex> TrianglesOf(Canvases& canvases, float screen_height) {
  std::vector<SDL_Vertex> vertices;
  for (const Canvases::Shown& shown : canvases.Collect()) {
    if (!shown.graphic->As<Image>()) continue;
    const Rect& rect = shown.graphic->Object().GetRect();
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{0, 0}, Vec2{1, 1}, Vec2{1, 0}}) {
      const Vec2 point = shown.projection.ToScreen(Vec3(rect.At(corner))).value();
      vertices.push_back({{point.x, screen_height - point.y}, {40, 60, 90, 255}, {}});
    }
  }
  return vertices;
}

// A whole frame of a battle in software, against SDL filling the same pictures with one colour.
void DrawBoard(benchmark::State& state) {
  BenchStage stage("");
  WriteFile(stage.SceneFile().parent_path().parent_path() / "battle/boardCard.xml", BattleBoard::card_file);
  WriteFile(stage.SceneFile(), Format("<scene>{0}</scene>", BattleBoard::objects));
  Engine& engine = stage.GetEngine();
  const SceneObject& top = stage.GetScenes().LoadAtOnce("Bench").Top();
  const auto draw = [&] { DrawAnew(engine, *top.Find("plain")); };
  for (int i = 0; i < 3; ++i) draw();

  const Vec2 size = engine.Services().Resolve<const Screen>()->size;
  SDL_Surface* const surface =
      SDL_CreateRGBSurfaceWithFormat(0, static_cast<int>(size.x), static_cast<int>(size.y), 32, SDL_PIXELFORMAT_RGB888);
  SDL_Renderer* const renderer = SDL_CreateSoftwareRenderer(surface);
  const std::vector<SDL_Vertex> triangles = TrianglesOf(*engine.Services().Resolve<Canvases>(), size.y);
  const auto fill = [&] {
    SDL_RenderClear(renderer);
    SDL_RenderGeometry(renderer, nullptr, triangles.data(), static_cast<int>(triangles.size()), nullptr, 0);
    SDL_RenderPresent(renderer);
  };
  Compare(state, draw, fill, [] {});
  state.counters["triangles"] = engine.DrawStatistics().triangles;
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(surface);
}
BENCHMARK(DrawBoard);

// The blurred screen behind a dialog that opens, against reading the screen alone.
void BlurScreen(benchmark::State& state) {
  BenchStage stage("<backdrop/>");
  Engine& engine = stage.GetEngine();
  stage.GetScenes().LoadAtOnce("Bench");
  engine.RunFrame();
  Compare(
      state, [&] { benchmark::DoNotOptimize(engine.Capture().Shrunk(72, 128).Blurred()); },
      [&] { benchmark::DoNotOptimize(engine.Capture()); }, [] {});
}
BENCHMARK(BlurScreen);

}  // namespace
}  // namespace OrvikGames::Tamsic
