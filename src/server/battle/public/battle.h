#pragma once

#include <memory>
#include <stdexcept>
#include <vector>

#include "server/battle/battle_setup.h"

namespace OrvikGames::Tamsic {

struct IllegalMove : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One battle by the local server's rules. The same setup and the same moves give the same battle.
class Battle final {
 public:
  // Runs up to the first prompt for a player.
  explicit Battle(const BattleSetup& setup);
  ~Battle();

  // A state for each thing that a screen shows on its own. The last has a prompt for a player, or the end.
  const std::vector<BattleState>& History() const;
  const BattleState& Now() const { return History().back(); }

  // Runs on to the next prompt for a player. A move that is not allowed throws, and changes nothing.
  void Play(const BattleMove& move);

 private:
  class Rules;
  const std::unique_ptr<Rules> rules_;
};

// How the server answers the open prompt when it plays a team itself.
BattleMove Advise(const BattleState& state, const InputRequired& prompt);

}  // namespace OrvikGames::Tamsic
