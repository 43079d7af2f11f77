#pragma once

namespace OrvikGames::Tamsic {

// A screen that can show something by itself, without whoever opens it in the game.
class IConfigurableScreen {
 public:
  virtual ~IConfigurableScreen() = default;
  virtual void Configure() = 0;
};

}  // namespace OrvikGames::Tamsic
