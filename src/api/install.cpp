/*
 * Binds the implementations of the backend client to their interfaces as single instances, so that
 * callers can depend on the interfaces alone. Nothing is sent to the backend here.
 */
#include "api/install.h"

#include "engine/scene/installation.h"

#include "api_provider.h"
#include "clans_api.h"
#include "customisation_api.h"
#include "gacha_api.h"
#include "items_api.h"
#include "live_events_api.h"
#include "match_making_api.h"
#include "message_api.h"
#include "notifications_api.h"
#include "player_api.h"
#include "profiles_api.h"
#include "store_api.h"
#include "tamsic_api.h"
#include "training_cages_api.h"
#include "wildcard_api.h"

namespace OrvikGames::Tamsic {

void InstallApi(Installation& game) {
  // Has to stay a single instance: it holds the session and the address of the backend, and a
  // second one would start with neither.
  game.Single<ApiProvider>().As<IApiProvider>();
  game.Single<TamsicApi>().As<ITamsicApi>();
  game.Single<ClansApi>().As<IClansApi>();
  game.Single<CustomisationApi>().As<ICustomisationApi>();
  game.Single<GachaApi>().As<IGachaApi>();
  game.Single<ItemsApi>().As<IItemsApi>();
  game.Single<LiveEventsApi>().As<ILiveEventsApi>();
  game.Single<MatchMakingApi>().As<IMatchMakingApi>();
  game.Single<MessageApi>().As<IMessageApi>();
  game.Single<NotificationsApi>().As<INotificationsApi>();
  game.Single<PlayerApi>().As<IPlayerApi>();
  game.Single<ProfilesApi>().As<IProfilesApi>();
  game.Single<StoreApi>().As<IStoreApi>();
  game.Single<TrainingCagesApi>().As<ITrainingCagesApi>();
  // ITamsicApi has no accessor for this group, so callers have to ask for IWildcardApi itself.
  game.Single<WildcardApi>().As<IWildcardApi>();
}

}  // namespace OrvikGames::Tamsic
