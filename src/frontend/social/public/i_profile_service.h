#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct BattleState;
struct VersusSequenceModel;

class IProfileService {
 public:
  virtual ~IProfileService() = default;
  // Shows what others may see of a player, and yields when the dialog has closed.
  virtual Observable<Unit> ShowPlayerProfile(const std::string& player_id) = 0;
  // Who fights whom: now, then whenever the configuration shows more or less of it.
  virtual Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState> battle_state) = 0;
};

}  // namespace OrvikGames::Tamsic
