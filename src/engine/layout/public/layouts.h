#pragma once

#include <functional>
#include <vector>

#include "engine/lifetime/listeners.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class SceneObject;
class Stage;

// Arranges what layout groups and fitters have a say in. It happens in each frame before drawing, and takes in only
// what was marked since, with all that depends on it. What is marked while it is under way waits for the next frame.
class Layouts final {
 public:
  explicit Layouts(Stage& stage) : stage_(stage) {}

  // What was marked during a layout takes its turn from now on.
  void BeginFrame();
  // All that is due, now: for whoever reads sizes before the frame is over. Like the next one, it can be called from
  // any callback; one within another does nothing.
  void Run();
  // This object and what lies below it, marked or not.
  void Rebuild(SceneObject& object);
  bool IsUnderWay() const { return !under_way_.empty(); }

  // Around each layout in which something is arranged.
  Subscription OnBefore(std::function<void()> callback) { return before_.Add(std::move(callback)); }
  Subscription OnAfter(std::function<void()> callback) { return after_.Add(std::move(callback)); }

 private:
  class Pass;

  std::vector<Ref<SceneObject>> TakeMarked();
  void Arrange(SceneObject& root);
  void MarkOutgrown();

  Stage& stage_;
  std::vector<const SceneObject*> under_way_;
  std::vector<Ref<SceneObject>> outgrown_, deferred_;
  Listeners<> before_, after_;
};

}  // namespace OrvikGames::Tamsic
