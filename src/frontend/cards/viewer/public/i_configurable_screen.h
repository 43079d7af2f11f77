#pragma once

namespace OrvikGames::Tamsic {

// For screens that can show something by themselves, without whoever opens them in the game.
class IConfigurableScreen {
 public:
  virtual ~IConfigurableScreen() = default;
  virtual void Configure() = 0;
};

}  // namespace OrvikGames::Tamsic
