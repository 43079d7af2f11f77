#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/input.h"
#include "engine/runtime/engine.h"
#include "engine/scene/scene_object.h"
#include "engine/time/manual_time.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {

// What a player could not have done. Unless the test expects it, it fails the test.
class DriverError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

struct DriverOptions {
  Vec2 size = {540, 960};
  // By default an empty folder, and the content of the game.
  std::filesystem::path data_folder = {}, content_folder = {};
  // Whether others are at work for the client, such as a server on an answer. Until they are done, StepFor() and
  // StepUntil() let its clock crawl: it sees them fast, however busy the machine is.
  std::function<bool()> waits_for_others = {};
  std::uint64_t random_seed = 1;
};

// Plays the real client without a display. Its clocks move with the steps alone.
//
// A control is asked for by its name, by a path such as "ShopScreen/buyButton", in which each name lies somewhere below
// the one before, or by the text that it shows. It must be active, and the only one that fits.
//
// An error in the log fails the test, unless it is taken. A test that fails prints the objects and leaves a screenshot,
// in failures/ beside its program.
class Driver final {
 public:
  static constexpr Duration frame = 20ms;

  // Starts the game, and runs its first frame.
  explicit Driver(GameDefinition game, const DriverOptions& options = {});
  ~Driver();

  // From the first scene that has it.
  template <class Service>
  Service& Get() const {
    return *ContainerWith(typeid(std::remove_const_t<Service>*)).template Resolve<Service>();
  }
  Engine& GetEngine() { return *engine_; }

  void Step(int frames = 1, Duration length = frame);
  void StepFor(Duration span);
  // Gives other threads a moment in each frame. Throws once the limit has passed on the client's clocks.
  void StepUntil(const std::function<bool()>& condition, Duration limit = 5min);

  SceneObject& Find(std::string_view control) const;
  bool IsShown(std::string_view control) const;
  // Of the first text or image on the control or below it.
  std::string TextOf(std::string_view control) const;
  std::string SpriteOf(std::string_view control) const;
  // Of the button, or whatever else is used, on the control or above it.
  bool IsUsable(std::string_view control) const;
  // All that can be read, from the back to the front.
  std::vector<std::string> Texts() const;
  // Those of them that have too little room, and so are cut or broken within a word.
  std::vector<std::string> CrampedTexts() const;
  // Its middle on the screen.
  Vec2 PlaceOf(std::string_view control) const;

  // These go through the real hit testing, and throw if something covers the control for longer than a dialog takes to
  // go. Each ends with a frame. A serious button is read first, as a player does who means it.
  void Click(std::string_view control) { Hold(control, frame); }
  void Hold(std::string_view control, Duration span);
  void Drag(std::string_view control, Vec2 pixels);
  void TurnWheel(std::string_view control, float notches);
  void ClickAt(Vec2 position);
  void Type(std::string text);
  // At the end of what is written there.
  void TypeInto(std::string_view control, std::string text);
  void PressKey(const KeyPress& press);
  // Fingers beside the one that clicks and drags; a negative count lifts them.
  void AddTouches(int count);
  void Back() { PressKey({Key::Back}); }

  // So do these.
  void SetWindowSize(Vec2 size);
  void SetUnsafeBorders(Borders borders);
  void SetFocused(bool focused);
  void SetPaused(bool paused);
  void SetWallClock(Instant now);
  void SetLanguage(std::string_view name);

  // Beside the test's program, wherever that was started. Returns where.
  std::filesystem::path Screenshot(const std::filesystem::path& name);
  // From the lower-left corner.
  Pixel PixelAt(int x, int y);
  std::string ObjectTree() const;

  // Errors and exceptions that the log has heard since the last call. They no longer fail the test.
  std::vector<std::string> TakeErrors();
  // From now on, those that contain this are passed over.
  void Tolerate(std::string fragment);

 private:
  Container& ContainerWith(std::type_index contract) const;
  std::vector<SceneObject*> Matches(std::string_view control) const;
  Vec2 PressablePlaceOf(std::string_view control) const;
  Vec2 Reach(std::string_view control);
  Duration StepWithOthers();
  void ReportFailure();

  std::mutex errors_mutex_;
  std::vector<std::string> errors_, tolerated_;
  const Subscription log_;
  const TemporaryFolder data_;
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  const std::function<bool()> waits_for_others_;
  std::optional<Engine> engine_;
};

}  // namespace OrvikGames::Tamsic
