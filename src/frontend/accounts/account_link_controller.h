#pragma once

#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"
#include "foundation/scenes/scene_init_manager.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IAccountService;
class IConfigService;
class IPlatformLoginService;
class IRemoteConfigService;

// Joins the player's account to that of the platform, without a word, as soon as the configuration allows for it. What
// it allows depends on the player's rank.
class AccountLinkController final : public Component, public IActivationBehaviour {
 public:
  void Activation() override;

 private:
  Observable<bool> MayLogin();

  Need<GameStateRepository> repository_{this};
  Need<IAccountService> account_service_{this};
  Need<IConfigService> config_service_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<IRemoteConfigService> remote_config_{this};
};

}  // namespace OrvikGames::Tamsic
