#include "cheat_menu.h"

#include <algorithm>

#include "engine/devgui/cheat.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"
#include "engine/text/alphabet.h"
#include "engine/text/errors.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Colour problem_colour = {1, 0.45f, 0.35f, 1};

}  // namespace

void CheatMenu::OnEnable() {
  // Nothing of the game is to be held or dragged beneath the menu.
  input_->EndPress();
  back_button_service_->AddBackButtonHandler(*this);
  Container& container = Object().GetContainer();
  for (const Shared<const Cheat>& cheat : container.All<const Cheat>()) {
    MenuCheat& added = GroupNamed(cheat->Group()).cheats.emplace_back();
    try {
      added.action = cheat->CreateAction(container);
    } catch (...) {
      Log::Exception(std::current_exception());
      added.problem = MessageOf(std::current_exception());
    }
  }
  std::ranges::stable_sort(groups_, {}, [](const Group& group) { return SortKey(group.name, "en"); });
}

void CheatMenu::OnDisable() {
  groups_.clear();
  back_button_service_->RemoveBackButtonHandler(*this);
}

HandleBackButtonResult CheatMenu::HandleBackButtonPressed() {
  SetEnabled(false);
  return HandleBackButtonResult::Handled;
}

CheatMenu::Group& CheatMenu::GroupNamed(const std::string& name) {
  const auto group = std::ranges::find(groups_, name, &Group::name);
  return group != groups_.end() ? *group : groups_.emplace_back(Group{.name = name});
}

void CheatMenu::OnGui(DevGui& gui) {
  const bool is_pressed = input_->IsPointerDown() || input_->PointerWentDown();
  has_press_ended_ = std::exchange(is_pressed_, is_pressed) && !is_pressed;
  if (gui.Button("Close")) return SetEnabled(false);
  group_filter_ = gui.TextField("Filter", group_filter_);
  for (Group& group : groups_) {
    if (group.name.find(group_filter_) == group.name.npos) continue;
    if (gui.Button(Format("{0}##{1}", group.is_visible ? "-" : "+", group.name))) group.is_visible = !group.is_visible;
    gui.SameLine();
    gui.Label(group.name);
    if (!group.is_visible) continue;
    for (std::size_t i = 0; i < group.cheats.size(); ++i) {
      gui.Within(Format("{0}/{1}", group.name, i), [&] { Render(group.cheats[i], gui); });
    }
  }
}

// One that fails leaves the others as they are. It is asked again, but what it says is logged once.
void CheatMenu::Render(MenuCheat& cheat, DevGui& gui) {
  if (!cheat.action) return gui.Label(cheat.problem, problem_colour);
  const bool was_failing = std::exchange(cheat.is_failing, false);
  try {
    cheat.action->Render(gui);
  } catch (...) {
    cheat.is_failing = true;
    const std::string former = std::exchange(cheat.problem, MessageOf(std::current_exception()));
    if (!was_failing || former != cheat.problem) Log::Exception(std::current_exception());
  }
  if (!cheat.problem.empty()) gui.Label(cheat.problem, problem_colour);
  // What a press has brought about can be read until after the next one, so that no control moves beneath a finger.
  if (has_press_ended_ && !cheat.is_failing) cheat.problem.clear();
}

}  // namespace OrvikGames::Tamsic
