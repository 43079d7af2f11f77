#pragma once

#include <optional>
#include <string_view>

#include "engine/runtime/engine.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/ui/graphic.h"
#include "support/compare.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {

// The whole frame, since a small part of it comes or goes. If that only changed, its rows alone would be drawn.
inline void DrawAnew(Engine& engine, const SceneObject& part) {
  Graphic& graphic = *part.FindBelow<Graphic>();
  graphic.SetAlpha(graphic.GetColour().alpha > 0 ? 0 : 1);
  engine.RunFrame();
}

// The engine at the design size and in software, on the game's content and one scene more, called "Bench".
class BenchStage {
 public:
  explicit BenchStage(std::string_view objects, GameDefinition game = {"Bench"}) {
    copy(Folders::Find().packaged, content_.Path(), std::filesystem::copy_options::recursive);
    WriteFile(content_.Path() / "scenes/Empty.xml", "<scene/>");
    WriteFile(SceneFile(), Format("<scene><canvas>\n{0}</canvas></scene>", objects));
    game.first_scene = "Empty";
    engine_.emplace(std::move(game),
                    EngineOptions{.headless = true, .data_folder = content_.Path(), .content_folder = content_.Path()});
  }

  std::filesystem::path SceneFile() const { return content_.Path() / "scenes/Bench.xml"; }
  Engine& GetEngine() { return *engine_; }
  Scenes& GetScenes() { return *engine_->Services().Resolve<Scenes>(); }

 private:
  const TemporaryFolder content_;
  std::optional<Engine> engine_;
};

}  // namespace OrvikGames::Tamsic
