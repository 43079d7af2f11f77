/*
 * Registers the services for settings, player state, remote configuration and network time with
 * the container, mostly as single instances behind interfaces. It also adds a cheat that refreshes
 * the profile, and ties the network time to the pausing of the game.
 */
#include "game/install.h"

#include "engine/container/container.h"
#include "engine/devgui/cheat.h"
#include "engine/device/lifecycle.h"
#include "engine/scene/installation.h"
#include "foundation/config/i_config_provider.h"
#include "game/settings/persistent_store.h"
#include "game/state/game_state_repository.h"
#include "game/state/next_profile.h"
#include "game/state/player_requests.h"

#include "settings/game_config.h"
#include "state/game_state_service.h"
#include "state/network_time_service.h"
#include "state/player_changes_service.h"
#include "state/remote_config_service.h"

namespace OrvikGames::Tamsic {

void InstallGame(Installation& game) {
  game.Single(&PersistentStore::In);
  game.Single<GameConfig>().As<IGameConfig>();
  game.Single<GameStateService>().As<IGameStateService>();
  game.Single<GameStateRepository>().As<GameStateRepository, IAudioSettingsService>();
  game.PerRequest<NextProfile>();
  // Both registrations make the same type, so the id tells them apart. The value is captured by
  // copy, because the factory runs after the loop variable is gone.
  for (const DrawnProfile drawn : {DrawnProfile::Latest, DrawnProfile::OfMenu}) {
    game.PerRequest([drawn](Container& container) { return container.Create<PlayerRequests>(drawn); }).WithId(drawn);
  }
  game.Instance(Cheat::Action("API/Refresh Player Profile",
                              [](GameStateRepository& repository) { repository.RefreshPlayerProfile(); }));
  game.Single<PlayerChangesService>().As<IPlayerChangesService>();
  game.Single<RemoteConfigService>().As<IRemoteConfigService, IConfigProvider>();
  game.Single<NetworkTimeService>().As<INetworkTimeService>();
  game.AtStart([](Lifecycle& lifecycle, Container& container, Subscriptions& owner) {
    const auto refresh = [&container](bool paused) {
      // The callback hears of pausing and resuming alike; only resuming asks for the time again.
      // The service is resolved at that moment, not when the game starts.
      if (!paused) container.Resolve<INetworkTimeService>()->Refresh();
    };
    lifecycle.OnPaused(refresh).AddTo(owner);
  });
}

}  // namespace OrvikGames::Tamsic
