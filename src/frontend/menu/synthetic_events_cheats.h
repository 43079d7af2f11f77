#pragma once

#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

class DevGui;
class GameStateRepository;

// A developer's panel that makes events, which the menu then plays like those of the backend. What was entered lasts as
// long as the process.
class SyntheticEventsCheats {
 public:
  static void CheatGUI(GameStateRepository& repository, DevGui& gui);

 private:
  static int Spinner(DevGui& gui, int value, std::string_view label);

  static inline int xp_reward_ = 100, rank_ = 5, trophies_ = 10;
  static inline std::string trophy_faction_ = "Vigilar";
};

}  // namespace OrvikGames::Tamsic
