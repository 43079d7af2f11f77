#pragma once

#include <cstdint>
#include <exception>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/container/container.h"
#include "engine/device/device.h"
#include "engine/draw/painter.h"
#include "engine/pictures/pixels.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Installation;

// All that the engine knows of the game that it runs.
struct GameDefinition {
  std::string title;
  AppFacts app;
  // Loaded at the start, and after a restart.
  std::string first_scene;
  // Its services go to the root container, and can take the place of the engine's own.
  std::function<void(Installation& game)> install = {};
};

struct EngineOptions {
  // Without a display and without sound: frames are drawn in software, and addresses are logged instead of opened.
  bool headless = false;
  // In pixels.
  std::optional<Vec2> size = {};
  // See Folders::Find().
  std::filesystem::path data_folder = {}, content_folder = {};
  Shared<const ITimeSource> time = std::make_shared<SystemTime>();
  std::optional<std::uint64_t> random_seed = {};
};

// Puts the engine together and runs a game on it. There is one at a time.
//
// The root container holds the engine itself and these: MainLoop, Clock, Lifecycle, Folders, Storage, Workers, IDevice,
// IHttpClient, IClipboard, ILocalNotifications, LinkOpener, Random, Assets, TextTables, Stage, Scenes, Screen, Input,
// Layouts, Canvases, Colliders, Animations, AudioMixer, DevGui and CrashReporter.
class Engine final {
 public:
  // Throws if there is no display, if the first scene cannot be loaded, or if another engine has the same data folder.
  Engine(GameDefinition game, const EngineOptions& options);
  ~Engine();

  // One frame, at once.
  void RunFrame();
  // Frames at the pace of the screen, until the program has ended or so many have run.
  void Run(std::optional<int> frames = {});

  // The root container. It is another one after a restart.
  Container& Services() const;

  // After this frame every object goes, with the root container and all cached assets, and the first scene comes anew.
  void RequestRestart();
  // The game cannot go on until the player has done something about this. Without a display there is nobody to do it,
  // and Run() throws it.
  void WaitForPlayer(std::exception_ptr problem);
  // Before the next picture, frees the assets and the rendered pictures that nothing uses any more: for a change of
  // scenes.
  void DropUnused();
  // For who has to get through several frames before there is anything new to see. Until the subscription ends, Run()
  // lets frames follow each other at once, and draws only as many of them as keep the screen smooth.
  Subscription Hurry();

  void Resize(Vec2 size);
  // The last frame, at once. Shrunk and blurred, it can lie behind a dialog that opens now.
  Pixels Capture();
  // All that the cameras see now, without the overlays, as it would be on a screen of this size.
  Pixels CaptureCameras(Vec2 size);
  Painter::Statistics DrawStatistics() const;

 private:
  struct Machinery;

  void Begin();
  void Restart();

  const GameDefinition game_;
  const std::unique_ptr<Machinery> machinery_;
  bool wants_restart_ = false;
  std::exception_ptr problem_;
};

}  // namespace OrvikGames::Tamsic
