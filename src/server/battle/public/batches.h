#pragma once

#include <vector>

#include "battle/connection/protocol/protocol.h"
#include "battle/connection/state/battle_state.h"

namespace OrvikGames::Tamsic {

// Tells one client of a battle, from its beginning.
class Narrator final {
 public:
  explicit Narrator(Generation generation) : generation_(generation) {}

  // A batch for each state that is new to the client, and in the first generation the open prompt or the end. The
  // payload goes with the end.
  std::vector<BattleMessage> CatchUp(const std::vector<BattleState>& history,
                                     const std::optional<BattleEndPayload>& payload = {});

 private:
  const Generation generation_;
  std::size_t told_ = 0;
  Json document_ = Json::Object();
};

}  // namespace OrvikGames::Tamsic
