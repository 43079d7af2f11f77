/*
 * Wraps a call that needs the container into an action for the menu: a button runs it when
 * clicked, a panel each time it is rendered.
 */
#include "engine/devgui/cheat.h"

#include "engine/devgui/dev_gui.h"

namespace OrvikGames::Tamsic {
namespace {

class SimpleCheatAction final : public ICheatAction {
 public:
  SimpleCheatAction(std::string label, std::function<void()> method)
      : label_(std::move(label)), method_(std::move(method)) {}
  void Render(DevGui& gui) override {
    if (gui.Button(label_)) method_();
  }

 private:
  const std::string label_;
  const std::function<void()> method_;
};

class VoidAction final : public ICheatAction {
 public:
  explicit VoidAction(std::function<void()> method) : method_(std::move(method)) {}
  void Render(DevGui&) override { method_(); }

 private:
  const std::function<void()> method_;
};

}  // namespace

Cheat Cheat::AsButton(std::string_view name, Call call) {
  const std::size_t slash = name.rfind('/');
  // "Crash/Crash Game" gives the group "Crash" and the label "Crash Game"; "A/B/C" gives "A/B" and
  // "C". Without a slash the group is empty and the whole name is the label.
  const std::size_t end = slash == name.npos ? 0 : slash;
  const std::string label(name.substr(slash == name.npos ? 0 : slash + 1));
  return Cheat(std::string(name.substr(0, end)), [=](Container& container) {
    // The action holds its own copy of the call but only a reference to the container.
    return std::make_shared<SimpleCheatAction>(label, [&container, call] { call(container); });
  });
}

Cheat Cheat::AsPanel(std::string group, Call call) {
  return Cheat(std::move(group), [call = std::move(call)](Container& container) {
    return std::make_shared<VoidAction>([&container, call] { call(container); });
  });
}

}  // namespace OrvikGames::Tamsic
