#pragma once

#include "engine/container/need.h"

namespace OrvikGames::Tamsic {

class CheatMenu;
class IDevice;
class IGameConfig;
class Input;

// Opens and closes the menu of cheats, for developers: with F12, or with a finger that is held anywhere for five
// seconds.
class CheatMenuTapListener final : public IDisposable, public HasNeeds {
 public:
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  bool AreCheatsAllowed() const;

  Need<IGameConfig> game_config_{this};
  Need<CheatMenu> cheat_menu_{this};
  Need<const IDevice> device_{this};
  Need<const Input> input_{this};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
