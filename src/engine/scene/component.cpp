#include "engine/scene/component.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "engine/container/container.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene.h"
#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {
namespace {

// Whoever needs more has callbacks that contradict each other.
constexpr int most_changes_at_once = 100;

// Names the component that could not be initialised, and so is not to be named again by one that has added it.
class InitialiseError final : public std::logic_error {
 public:
  using std::logic_error::logic_error;
};

}  // namespace

struct Component::Possessions {
  explicit Possessions(const Component& owner) : routines(&owner) {}

  // Made for this component alone.
  Shared<void> parts;
  Subscriptions lifetime, enable_period;
  RoutineRunner routines;
};

Component::Component() = default;
Component::~Component() = default;

// It may count on its companions and on its services, so these are there too.
Component& Component::MakeStandIn(const ComponentType& type) {
  Stage& stage = Stage::Current();
  SceneObject& object = *new SceneObject(&stage);
  stage.Bury(std::unique_ptr<SceneObject>(&object));
  object.BeGone();
  Component& wanted = object.Attach(type);
  for (const auto& component : object.components_) {
    component->has_ended_ = true;
    component->MarkGone();
  }
  object.scene_ = FindSceneFor(object);
  if (!object.scene_) throw std::logic_error(Format("The {0} is gone, or was never set.", type.Name()));
  for (const auto& component : object.components_) component->FindNeeds();
  return wanted;
}

// The newest one that has what the components of the object need.
Scene* Component::FindSceneFor(const SceneObject& object) {
  for (const SceneObject* const top : std::views::reverse(object.stage_->tops_)) {
    const Container* const container = top->scene_->container_;
    const auto is_served = [container](const auto& component) { return container->HasAllFor(*component); };
    if (container && std::ranges::all_of(object.components_, is_served)) return top->scene_;
  }
  return nullptr;
}

std::string Component::LogName() const {
  return object_ ? Format("{0} of {1}", type_->Name(), object_->Path()) : TypeName(typeid(*this));
}

void Component::SetEnabled(bool enabled) {
  if (has_ended_ || std::exchange(is_enabled_, enabled) == enabled) return;
  if (object_) Settle();
}

void Component::Destroy() {
  if (!has_ended_) object_->Remove(*this);
}

RoutineRunner& Component::Routines() {
  return Own().routines;
}

Subscriptions& Component::Lifetime() {
  return Own().lifetime;
}

Subscriptions& Component::EnablePeriod() {
  return Own().enable_period;
}

Component::Possessions& Component::Own() {
  if (!possessions_) {
    possessions_ = std::make_unique<Possessions>(*this);
    if (!ShouldRun()) possessions_->routines.Close();
    if (IsGone()) {
      possessions_->routines.End();
      possessions_->lifetime.Dispose();
      possessions_->enable_period.Dispose();
    }
  }
  return *possessions_;
}

void Component::MarkChanged() const {
  if (is_running_) object_->GetStage().MarkChanged();
}

void Component::MarkLayout() const {
  if (is_running_) object_->MarkLayout();
}

std::size_t Component::NewCast() {
  static std::size_t count = 0;
  return count++;
}

// Drawing and hit testing ask every component what it is, so each class works the answer out only once.
void* Component::Cast(std::size_t cast, void* (*slow_cast)(Component*)) {
  auto& casts = type_->casts_;
  if (cast >= casts.size()) casts.resize(cast + 1);
  ComponentType::Cast& known = casts[cast];
  char* const self = reinterpret_cast<char*>(this);
  if (!known.was_tried) {
    char* const target = static_cast<char*>(slow_cast(this));
    known = {.was_tried = true, .is_possible = target != nullptr, .offset = target ? target - self : 0};
  }
  return known.is_possible ? self + known.offset : nullptr;
}

bool Component::ShouldRun() const {
  return is_enabled_ && is_wired_ && !has_ended_ && object_->IsActiveInHierarchy();
}

void Component::Wire() {
  if (is_wired_ || has_ended_) return;
  try {
    FindNeeds();
  } catch (const InitialiseError&) {
    throw;
  } catch (const std::logic_error& error) {
    const std::string file = object_->file_ ? *object_->file_ + ": " : "";
    throw InitialiseError(Format("{0}{1}: {2}", file, object_->Path(), error.what()));
  }
  is_wired_ = true;
}

void Component::FindNeeds() {
  if (!NamesNeeds()) return OnInitialise();
  Own().parts = OwnObject(this, [](void*) {});
  object_->GetContainer().Inject(*this, Own().parts);
}

void Component::Wake() {
  if (is_awake_ || !is_wired_ || has_ended_ || !object_->IsActiveInHierarchy()) return;
  is_awake_ = true;
  if (possessions_ && ShouldRun()) possessions_->routines.Open();
  Log::Guard([&] { OnAwake(); });
}

// What a callback changes about its own component waits until that callback is over.
void Component::Settle() {
  Wake();
  if (std::exchange(is_settling_, true)) return;
  if (possessions_ && !ShouldRun()) possessions_->routines.Close();
  for (int changes = 0; ShouldRun() != is_running_; ++changes) {
    if (changes == most_changes_at_once) {
      Log::Error("It shows and hides itself without end.", this);
      break;
    }
    is_running_ ? Disable() : Enable();
  }
  is_settling_ = false;
}

void Component::Enable() {
  is_running_ = true;
  if (possessions_) possessions_->routines.Open();
  Stage& stage = object_->GetStage();
  stage.MarkChanged();
  object_->MarkLayout();
  if (!is_started_) stage.unstarted_.push_back(this);
  Log::Guard([&] { OnEnable(); });
}

void Component::Disable() {
  if (possessions_) {
    possessions_->routines.Close();
    possessions_->enable_period.Clear();
  }
  // One of these may have destroyed it, and then the rest has happened.
  if (!std::exchange(is_running_, false)) return;
  object_->GetStage().MarkChanged();
  object_->MarkLayout();
  Log::Guard([&] { OnDisable(); });
}

void Component::End() {
  if (std::exchange(has_ended_, true)) return;
  Disable();
  if (is_wired_) Log::Guard([&] { OnDestroy(); });
  if (!possessions_) return;
  possessions_->routines.End();
  possessions_->enable_period.Dispose();
  possessions_->lifetime.Dispose();
}

}  // namespace OrvikGames::Tamsic
