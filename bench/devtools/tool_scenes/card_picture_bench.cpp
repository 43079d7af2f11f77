/*
 * Times the tool that makes card pictures, from the request until the PNG file exists. Studio
 * starts the game straight in the tool's scene, waits for the list of cards and opens the first
 * one. The floor captures the cameras at 1080 by 1920 and encodes the result, without writing a
 * file.
 */
#include "app/game.h"
#include "devtools/tool_scenes/card_screenshot_tool.h"
#include "engine/pictures/pixels.h"
#include "engine/runtime/engine.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/helpers/stream_helpers.h"
#include "support/compare.h"
#include "support/quiet_game.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// The scene in which the pictures are made, with the first card shown. The window is so small that it hardly counts.
class Studio {
 public:
  Studio() {
    const auto run_frame = [this] { engine_.RunFrame(); };
    RunUntil(run_frame, [this] { return scenes_.Find("CardPictures") && !scenes_.Find("GameInit"); });
    tool_ = scenes_.Find("CardPictures")->Top().FindBelow<CardScreenshotTool>();
    CharacterModels cards;
    // The list is filled while frames run, so an empty one means that the cards are not there yet.
    RunUntil(run_frame, [&] {
      cards = PresentValue(tool_->Items()).value();
      return !cards.empty();
    });
    file_ = engine_.Services().Resolve<const Folders>()->screenshots / (cards.front()->id + "_MAIN.png");
    tool_->StartViewCharacter(cards.front(), cards.front()->id);
    // One picture is made and thrown away, so that costs of the first use stay out of the
    // measurement.
    TakePicture();
    RemovePicture();
  }

  // The file itself is the signal that the tool is done. One left from an earlier picture would
  // end the wait at once, which is why RemovePicture must come between two calls.
  void TakePicture() {
    tool_->StartTakeScreenshot();
    while (!FindFile(file_)) engine_.RunFrame();
  }
  void DrawAndEncode() { benchmark::DoNotOptimize(EncodePng(engine_.CaptureCameras({1080, 1920}))); }
  void RemovePicture() const { remove(file_); }

 private:
  const TemporaryFolder home_;
  Engine engine_{TamsicGame({.config_overrides = {{R"({"initialScene":"CardPictures"})"}}, .is_unattended = true}),
                 {.headless = true, .size = Vec2{27, 48}, .data_folder = home_.Path()}};
  Scenes& scenes_ = *engine_.Services().Resolve<Scenes>();
  Ref<CardScreenshotTool> tool_;
  std::filesystem::path file_;
};

// From the scene to the file, against what no picture can do without.
void PictureOfACard(benchmark::State& state) {
  Studio studio;
  Compare(
      state, [&] { studio.TakePicture(); }, [&] { studio.DrawAndEncode(); }, [&] { studio.RemovePicture(); },
      {.clock = CLOCK_MONOTONIC});
}
BENCHMARK(PictureOfACard)->Unit(benchmark::kMillisecond)->Iterations(Rounds(5));

}  // namespace
}  // namespace OrvikGames::Tamsic
