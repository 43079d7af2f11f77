#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct ServerInfo;

// What screens need that show the player's name, or let him change it.
class IGameOptionsUiService {
 public:
  virtual ~IGameOptionsUiService() = default;

  virtual Observable<std::shared_ptr<const Tamsic::ServerInfo>> ServerInfo() const = 0;
  // These two begin with the present value. Without a name, that is empty.
  virtual Observable<std::string> PlayerName() const = 0;
  // The most that the backend takes, in 16-bit units; 0 before that is known.
  virtual Observable<int> PlayerNameLength() const = 0;

  // Yields once PlayerName() tells it too. Fails if the backend does not take it.
  virtual Observable<Unit> SetPlayerName(const std::string& name) = 0;
};

}  // namespace OrvikGames::Tamsic
