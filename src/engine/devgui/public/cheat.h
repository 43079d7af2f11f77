#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/container/container.h"

namespace OrvikGames::Tamsic {

class DevGui;

// What the menu of cheats shows of one of them while it is open.
class ICheatAction {
 public:
  virtual ~ICheatAction() = default;
  // Called in each frame.
  virtual void Render(DevGui& gui) = 0;
};

// Something that developers can do to the running game. It is declared where the code that it serves is installed, and
// takes what it needs as parameters:
//
//   game.Instance(Cheat::Panel("Vaultor", &BattleService::CheatUI));
//   game.Instance(Cheat::Action("Crash/Crash Game", [](CrashReporter& reporter) { reporter.CrashApp("Boom"); }));
class Cheat final {
 public:
  // A button. What stands before the last "/" is its group, the rest its label.
  template <class Function>
  static Cheat Action(std::string_view name, Function function) {
    return AsButton(name, [function](Container& container) { container.Call(function); });
  }
  // The function draws its controls in each frame. Or it returns a Shared<ICheatAction> that does, and with it keeps
  // what is to last as long as the menu is open.
  template <class Function>
  static Cheat Panel(std::string group, Function function) {
    if constexpr (std::is_void_v<typename CallSignatureOf<Function>::Result>) {
      return AsPanel(std::move(group), [function](Container& container) { container.Call(function); });
    } else {
      return Cheat(std::move(group), [function](Container& container) { return container.Call(function); });
    }
  }

  const std::string& Group() const { return group_; }
  // Anew for each time that the menu is opened. The container must outlive it.
  Shared<ICheatAction> CreateAction(Container& container) const { return create_action_(container); }

 private:
  using Call = std::function<void(Container& container)>;

  Cheat(std::string group, std::function<Shared<ICheatAction>(Container& container)> create_action)
      : group_(std::move(group)), create_action_(std::move(create_action)) {}
  static Cheat AsButton(std::string_view name, Call call);
  static Cheat AsPanel(std::string group, Call call);

  std::string group_;
  std::function<Shared<ICheatAction>(Container& container)> create_action_;
};

}  // namespace OrvikGames::Tamsic
