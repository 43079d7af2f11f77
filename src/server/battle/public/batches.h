#pragma once

#include <vector>

#include "battle/connection/protocol/protocol.h"
#include "battle/connection/state/battle_state.h"

namespace OrvikGames::Tamsic {

// Tells the client of one team of a battle, from its beginning.
class Narrator final {
 public:
  Narrator(Generation generation, int team) : generation_(generation), team_(team) {}

  // A batch for each state that is new to the client, and in the first generation the open prompt, if it is for this
  // team, or the end. The payload goes with the end.
  std::vector<BattleMessage> CatchUp(const std::vector<BattleState>& history,
                                     const std::optional<BattleEndPayload>& payload = {});

 private:
  const Generation generation_;
  const int team_;
  std::size_t told_ = 0;
  Json document_ = Json::Object();
};

}  // namespace OrvikGames::Tamsic
