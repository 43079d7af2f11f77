#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class ComponentRules;
class ComponentType;
class RoutineRunner;
class Scene;
class SceneObject;
class Stage;
template <class T>
class Fields;

// Takes what a component finds wrong with the way in which a file has set it up.
class IMistakes {
 public:
  virtual void Add(std::string_view mistake) = 0;

 protected:
  ~IMistakes() = default;
};

// Something that a scene object is or does. A class can have, both public:
//
//   static void Describe(Fields<ShopView>& fields);   what files set, and what copies take over
//   static void Declare(ComponentRules& rules);       its companions, and the operations that files can call
//
// Its callbacks come in this order: initialise, awake, enable, start, update, late update, disable, destroy.
// What one of them throws is logged and ends only that call. If one shows or hides its own component, the next one
// comes when it is over; if it destroys the component, those that are left come at once.
class Component : public Referable, public HasNeeds {
 public:
  ~Component() override;

  // One that is gone from the start, and stays in memory until the end of the frame. Throws if no scene has the
  // services that it would need.
  static Component& MakeStandIn(const ComponentType& type);

  SceneObject& Object() const { return *object_; }
  const ComponentType& Type() const { return *type_; }
  std::string LogName() const final;

  // Its own switch.
  bool IsEnabled() const { return is_enabled_; }
  void SetEnabled(bool enabled);
  // Whether it is switched on, on an object that is shown.
  bool IsActiveAndEnabled() const { return is_running_; }

  // Takes it off its object.
  void Destroy();

  // This component as a class or an interface, if it is one.
  template <class T>
  T* As() {
    static const std::size_t cast = NewCast();
    return static_cast<T*>(Cast(cast, [](Component* self) -> void* { return dynamic_cast<T*>(self); }));
  }

  // Its routines end when it is disabled, and do not resume. While it is disabled, new ones are refused.
  RoutineRunner& Routines();
  // Owns subscriptions until it is destroyed.
  Subscriptions& Lifetime();
  // Owns subscriptions until it is next disabled.
  Subscriptions& EnablePeriod();

 protected:
  Component();

  // What is on the screen may have to be laid out and drawn anew.
  void MarkChanged() const;
  // Sets a member that shows on the screen. Returns whether the value was new; if not, nothing is marked.
  template <class T, class Value>
  bool Change(T& member, Value&& value) {
    if (member == value) return false;
    member = std::forward<Value>(value);
    MarkChanged();
    return true;
  }
  // The same for what its object, or those around it, are laid out by.
  template <class T, class Value>
  bool ChangeLayout(T& member, Value&& value) {
    if (!Change(member, std::forward<Value>(value))) return false;
    MarkLayout();
    return true;
  }
  void MarkLayout() const;

 private:
  friend class Adjustable;
  friend class SceneObject;
  friend class Stage;
  friend class TreeBuilder;
  friend class TreeCopy;

  struct Possessions;

  // Once, when its object is first shown, also if it is switched off.
  virtual void OnAwake() {}
  virtual void OnEnable() {}
  // Once, after it was enabled: before its first update, and before it is first drawn.
  virtual void OnStart() {}
  // In each frame while it is enabled. Who has nothing to do here is not asked again.
  virtual void OnUpdate() { has_update_ = false; }
  virtual void OnLateUpdate() { has_late_update_ = false; }
  virtual void OnDisable() {}
  // Also if it was never shown. The children of its object are still there.
  virtual void OnDestroy() {}

  // Heard while it is enabled.
  virtual void OnPause(bool /*paused*/) {}
  virtual void OnFocus(bool /*focused*/) {}
  virtual void OnQuit() {}

  // A clip has written to one of its fields.
  virtual void OnAnimated() {}
  // These are heard while it is enabled. Its rectangle has another size; told before the next layout, and only once.
  virtual void OnResized() {}
  // Its object, or one above, has another parent.
  virtual void OnParentChanged() {}
  // Children of its object have come, gone or changed places.
  virtual void OnChildrenChanged() {}
  // Called when the file that it stands in has been read, before it is initialised.
  virtual void Verify(IMistakes& /*mistakes*/) const {}

  static Scene* FindSceneFor(const SceneObject& object);

  static std::size_t NewCast();
  void* Cast(std::size_t cast, void* (*slow_cast)(Component*));

  Possessions& Own();
  bool ShouldRun() const;
  void Wire();
  void FindNeeds();
  void Wake();
  // Enables or disables it, whichever is due.
  void Settle();
  void Enable();
  void Disable();
  void End();

  SceneObject* object_ = nullptr;
  const ComponentType* type_ = nullptr;
  std::unique_ptr<Possessions> possessions_;  // most components never have any
  bool is_enabled_ = true;
  bool is_wired_ = false, is_awake_ = false, is_running_ = false, is_started_ = false, has_ended_ = false;
  bool is_settling_ = false;
  bool has_update_ = true, has_late_update_ = true;
};

}  // namespace OrvikGames::Tamsic
