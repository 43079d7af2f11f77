#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

class Lifecycle;
class MainLoop;

// All objects of all scenes, and what happens to them in a frame. There is one at a time, on the main thread.
class Stage final {
 public:
  Stage(MainLoop& loop, Lifecycle& lifecycle);
  Stage(const Stage&) = delete;
  Stage& operator=(const Stage&) = delete;
  ~Stage();

  // One object for each scene, in the order in which they came.
  const std::vector<SceneObject*>& Tops() const { return tops_; }

  Container& RootContainer() const;

  // All components that are a T, or offer it as an interface.
  template <class T>
  std::vector<T*> FindAll(Hidden hidden = Hidden::Skip) const {
    std::vector<T*> all;
    for (const SceneObject* const top : tops_) {
      const auto found = top->FindAllBelow<T>(hidden);
      all.insert(all.end(), found.begin(), found.end());
    }
    return all;
  }
  // The first shown object with the tag.
  SceneObject* FindByTag(std::string_view tag) const;

  // Grows with every change to what is shown. While it stands still, nothing is laid out or drawn.
  std::uint64_t Revision() const { return revision_; }
  void MarkChanged() { ++revision_; }

  // Starts the components that were enabled and have not started yet, as each frame does before its updates and before
  // its layout.
  void RunStarts();

  // Tells those components whose rectangles have changed their sizes, and marks what has to be laid out for that.
  void TellResized();

 private:
  friend class Component;
  friend class Layouts;
  friend class Scene;
  friend class SceneObject;
  friend class Scenes;

  static Stage& Current();

  void RunUpdates(std::vector<Ref<Component>>& components, void (Component::*update)(), bool Component::*has_update);
  void Tell(const std::function<void(Component&)>& callback);

  // What is gone is freed at the end of the frame, when no callback of it is under way.
  void Bury(std::unique_ptr<Component> component);
  void Bury(std::unique_ptr<SceneObject> object) { buried_.push_back(std::move(object)); }
  void FreeBuried();

  std::vector<SceneObject*> tops_;
  std::vector<Ref<Component>> unstarted_, updating_, late_updating_;
  std::vector<Ref<SceneObject>> layout_marks_, resize_marks_;
  std::vector<std::unique_ptr<Referable>> buried_;
  std::uint64_t revision_ = 1;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
