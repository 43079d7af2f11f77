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
  // Runs up to the first prompt, or to the one that follows these moves.
  explicit Battle(const BattleSetup& setup, const std::vector<BattleMove>& moves = {});
  ~Battle();

  // A state for each thing that a screen shows on its own. The last has a prompt for one of the teams, or the end.
  const std::vector<BattleState>& History() const;
  const BattleState& Now() const { return History().back(); }

  // How long a screen needs, about, for all that the last move has brought.
  Duration ShowingTime() const;

  // What the server answers in the place of whoever is asked.
  BattleMove Answer() const;
  // The step of the script that has led to the open prompt, if there is one.
  const ScriptStep* Direction() const;

  // Runs on to the next prompt. A move that is not allowed throws, and changes nothing.
  void Play(const BattleMove& move);

 private:
  class Rules;
  const std::unique_ptr<Rules> rules_;
};

// The best answer to a prompt, about.
BattleMove Advise(const BattleState& state, const InputRequired& prompt);

}  // namespace OrvikGames::Tamsic
