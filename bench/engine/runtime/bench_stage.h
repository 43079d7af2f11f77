#pragma once

#include <chrono>
#include <optional>
#include <string_view>

#include <benchmark/benchmark.h>

#include "engine/runtime/engine.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {

// The engine at the design size and in software, on the game's content and one scene more, called "Bench".
class BenchStage {
 public:
  explicit BenchStage(std::string_view objects) {
    copy(Folders::Find().packaged, content_.Path(), std::filesystem::copy_options::recursive);
    WriteFile(content_.Path() / "scenes/Empty.xml", "<scene/>");
    WriteFile(SceneFile(), Format("<scene><canvas>\n{0}</canvas></scene>", objects));
    engine_.emplace(GameDefinition{"Bench", {}, "Empty"},
                    EngineOptions{.headless = true, .data_folder = content_.Path(), .content_folder = content_.Path()});
  }

  std::filesystem::path SceneFile() const { return content_.Path() / "scenes/Bench.xml"; }
  Engine& GetEngine() { return *engine_; }
  Scenes& GetScenes() { return *engine_->Services().Resolve<Scenes>(); }

 private:
  const TemporaryFolder content_;
  std::optional<Engine> engine_;
};

// Takes turns between the work and its floor, so that a noisy machine slows both alike.
template <class Work, class Floor, class Tidy>
void Compare(benchmark::State& state, Work work, Floor floor, Tidy tidy) {
  const auto seconds_for = [](auto& step) {
    const auto start = std::chrono::steady_clock::now();
    step();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  };
  double work_seconds = 0, floor_seconds = 0;
  for (auto _ : state) {
    floor_seconds += seconds_for(floor);
    work_seconds += seconds_for(work);
    tidy();
  }
  state.counters["ratio"] = work_seconds / floor_seconds;
  state.counters["ms"] = work_seconds / static_cast<double>(state.iterations()) * 1e3;
}

}  // namespace OrvikGames::Tamsic
