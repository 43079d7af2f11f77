#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IProfileService {
 public:
  virtual ~IProfileService() = default;
  // Shows what others may see of a player, and yields when the dialog has closed.
  virtual Observable<Unit> ShowPlayerProfile(const std::string& player_id) = 0;
};

}  // namespace OrvikGames::Tamsic
