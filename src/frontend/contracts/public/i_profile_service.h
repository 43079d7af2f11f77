#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct BattleState;
struct NamePlateModel;
struct VersusSequenceModel;
struct YourTurnModel;

// Who the players are.
class IProfileService {
 public:
  virtual ~IProfileService() = default;
  // Shows what others may see of a player, and yields when the dialog has closed.
  virtual Observable<Unit> ShowPlayerProfile(const std::string& player_id) = 0;
  // Who fights whom: now, then whenever the configuration shows more or less of it.
  virtual Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState> battle_state) = 0;

  // Of anybody, as the backend knows him. With `show_ctas`, a badge tells what waits in the player's own profile.
  virtual Observable<Shared<NamePlateModel>> CreateNamePlateModel(const std::string& player_id, bool show_ctas) = 0;
  virtual Observable<Shared<YourTurnModel>> CreateYourTurnModel(const std::string& player_id) = 0;
};

}  // namespace OrvikGames::Tamsic
