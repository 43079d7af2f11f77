#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/scene/installation.h"
#include "engine/scene/links.h"
#include "engine/scene/scenes.h"
#include "support/driver.h"
#include "support/message_of.h"
#include "support/print_pixel.h"

namespace OrvikGames::Tamsic {

// What has happened, in the words of the components of a test.
class Diary {
 public:
  void Note(std::string event) { events_.push_back(std::move(event)); }
  // All since the last call, with commas between.
  std::string Take();

 private:
  std::vector<std::string> events_;
};

// Notes its callbacks as "awake name", and the calls of its operation "Note". A test can hook into each.
class Probe : public Component {
 public:
  static void Declare(ComponentRules& rules) { rules.Operation("Note", &Probe::Note); }

  void Note(const std::string& event);
  void On(std::string event, std::function<void()> action) { hooks_.emplace_back(std::move(event), std::move(action)); }

 private:
  void OnAwake() override { Note("awake"); }
  void OnEnable() override { Note("enable"); }
  void OnStart() override { Note("start"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }

  Need<Diary> diary_{this};
  std::vector<std::pair<std::string, std::function<void()>>> hooks_;
};

// The real engine on a copy of the game's content, to which a test adds files and components of its own. A pixel of its
// screen is four units of the design size.
class StageTest : public testing::Test {
 protected:
  StageTest();

  void Write(std::string_view file, std::string_view text) const;
  // Loads these objects as the scene "Test". No frame runs.
  Scene& Load(std::string_view objects);
  // The same within a canvas, and the first frame.
  void Show(std::string_view objects);
  // Why a scene with these objects cannot be loaded.
  std::string MistakesOf(std::string_view objects);

  // Hidden or not.
  SceneObject& Object(std::string_view path);
  template <class T>
  T& The(std::string_view path) {
    T* const component = Object(path).GetComponent<T>();
    if (!component) throw DriverError(Format("'{0}' has no {1}.", path, TypeName(typeid(T))));
    return *component;
  }

  // Starts the client if need be.
  Driver& Client();
  // Before what the fixture has bound goes.
  void TearDown() override { driver_.reset(); }
  template <class Service>
  Service& Get() {
    return Client().Get<Service>();
  }

  Diary diary_;
  // To be set before the client starts.
  std::function<void(Installation& game)> install_;

 private:
  const TemporaryFolder content_;
  std::optional<Driver> driver_;
};

}  // namespace OrvikGames::Tamsic
