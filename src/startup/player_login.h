#pragma once

#include <cstddef>
#include <exception>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Container;
class Engine;
class GameStateRepository;
class IApiProvider;
class IConfigService;
class IErrorService;
class IGameConfig;
class IGameLogger;
class ITamsicApi;
class IZentarSdkService;
struct PlayerLoginResponse;

// Opens the session of a launch, with the accounts that are stored on this device.
class PlayerLogin final : public HasNeeds {
 public:
  // The token by which the accounts of this device can be found again.
  Observable<Unit> EnsureRestorationToken();

  // Tries them in their order, and after the last one makes a new account. Yields when the one that has worked stands
  // first in the settings. Whatever the backend refuses is dealt with here; if no account is left, the game restarts.
  Observable<Unit> PerformLogin() { return Attempt(0); }

 private:
  // The index is that of a stored account; beyond the last one it stands for a new one.
  Observable<Unit> Attempt(std::size_t index);
  Observable<Unit> Recover(std::size_t index, const std::exception_ptr& error);
  Observable<Unit> Forget(std::size_t index);
  Observable<Unit> Accept(std::size_t index, const PlayerLoginResponse& answer, bool wants_debug);

  Need<IApiProvider> provider_{this};
  Need<ITamsicApi> api_{this};
  Need<IGameConfig> game_config_{this};
  Need<IConfigService> config_{this};
  Need<GameStateRepository> repository_{this};
  Need<IZentarSdkService> zentar_sdk_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};
  Need<Engine> engine_{this};
};

}  // namespace OrvikGames::Tamsic
