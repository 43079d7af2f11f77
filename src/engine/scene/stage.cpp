/*
 * Runs the callbacks of components at their places in the frame. Enabled components wait in
 * unstarted_, RunStarts() moves them to both update lists, and RunUpdates() drops those whose flag
 * for that update is not set. Ended objects and components collect in buried_ until the release
 * phase, so pointers taken earlier in a frame stay valid until then.
 */
#include "engine/scene/stage.h"

#include <stdexcept>
#include <utility>

#include "engine/device/lifecycle.h"
#include "engine/loop/main_loop.h"

namespace OrvikGames::Tamsic {
namespace {

Stage* current_stage = nullptr;

}  // namespace

Stage::Stage(MainLoop& loop, Lifecycle& lifecycle) {
  if (current_stage) throw std::logic_error("There is a stage already.");
  current_stage = this;

  const auto update = [this] {
    RunStarts();
    RunUpdates(updating_, &Component::OnUpdate, &Component::has_update_);
  };
  const auto late_update = [this] {
    RunUpdates(late_updating_, &Component::OnLateUpdate, &Component::has_late_update_);
  };
  subscriptions_.Add(loop.On(FramePhase::Update, update));
  subscriptions_.Add(loop.On(FramePhase::LateUpdate, late_update));
  subscriptions_.Add(loop.On(FramePhase::Layout, [this] { RunStarts(); }));
  subscriptions_.Add(loop.On(FramePhase::Release, [this] { FreeBuried(); }));

  subscriptions_.Add(lifecycle.OnPaused([this](bool paused) { Tell([=](Component& c) { c.OnPause(paused); }); }));
  subscriptions_.Add(lifecycle.OnFocused([this](bool focused) { Tell([=](Component& c) { c.OnFocus(focused); }); }));
  subscriptions_.Add(lifecycle.OnQuit([this](const Shared<void>&) { Tell([](Component& c) { c.OnQuit(); }); }));
}

Stage::~Stage() {
  // Freed while current_stage is still set, as destructors may ask for Current().
  FreeBuried();
  current_stage = nullptr;
}

Stage& Stage::Current() {
  if (!current_stage) throw std::logic_error("There is no stage.");
  return *current_stage;
}

Container& Stage::RootContainer() const {
  if (tops_.empty()) throw std::logic_error("There is no root container.");
  // Scenes::Open() brings up the lasting scene before others, so the front is its top.
  return tops_.front()->GetContainer();
}

SceneObject* Stage::FindByTag(std::string_view tag) const {
  for (const SceneObject* const top : tops_) {
    if (auto* const found = top->Search(Hidden::Skip, [&](const SceneObject& o) { return o.Tag() == tag; }))
      return found;
  }
  return nullptr;
}

void Stage::RunStarts() {
  // Repeats for components that line up during an OnStart(), so that they start within the same
  // call.
  while (!unstarted_.empty()) {
    for (const Ref<Component>& waiting : std::exchange(unstarted_, {})) {
      Component* const component = waiting.Get();
      // One that was disabled meanwhile lines up again when it is enabled.
      if (!component || !component->is_running_ || std::exchange(component->is_started_, true)) continue;
      updating_.push_back(waiting);
      late_updating_.push_back(waiting);
      Log::Guard([&] { component->OnStart(); });
    }
  }
}

void Stage::TellResized() {
  std::vector<Ref<SceneObject>> resized;
  // Taking the list first and clearing each flag lets a callback mark objects afresh for the next
  // pass. All sizes are compared before the first callback runs.
  for (const Ref<SceneObject>& marked : std::exchange(resize_marks_, {})) {
    if (!marked) continue;
    marked->is_resize_marked_ = false;
    marked->CollectResized(resized);
  }
  for (const Ref<SceneObject>& object : resized) {
    // Whoever was placed by a layout already has what it needs.
    if (object->arranged_size_ != object->told_size_) object->MarkLayout();
    object->Tell(&Component::OnResized);
  }
}

void Stage::RunUpdates(std::vector<Ref<Component>>& components, void (Component::*update)(),
                       bool Component::*has_update) {
  for (std::size_t i = 0; i < components.size(); ++i) {
    Component* const component = components[i].Get();
    if (component && component->is_running_) Log::Guard([&] { (component->*update)(); });
  }
  // The flag is read after the calls, so a running component gets at least one before it can be
  // dropped.
  std::erase_if(components, [&](const Ref<Component>& c) { return !c || !(c.Get()->*has_update); });
}

void Stage::Tell(const std::function<void(Component&)>& callback) {
  for (Component* const component : FindAll<Component>()) {
    if (component->is_running_) Log::Guard([&] { callback(*component); });
  }
}

void Stage::Bury(std::unique_ptr<Component> component) {
  // References end now, the memory later. Objects need no mark in their own Bury(), since
  // MarkTreeGone() has done it.
  component->MarkGone();
  buried_.push_back(std::move(component));
}

void Stage::FreeBuried() {
  // What is freed may destroy more.
  while (!buried_.empty()) std::exchange(buried_, {}).clear();
}

}  // namespace OrvikGames::Tamsic
