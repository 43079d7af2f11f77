#include "support/api_client.h"

#include "api/api_provider.h"
#include "api/clans_api.h"
#include "api/customisation_api.h"
#include "api/gacha_api.h"
#include "api/items_api.h"
#include "api/live_events_api.h"
#include "api/match_making_api.h"
#include "api/message_api.h"
#include "api/notifications_api.h"
#include "api/player_api.h"
#include "api/profiles_api.h"
#include "api/store_api.h"
#include "api/tamsic_api.h"
#include "api/training_cages_api.h"
#include "api/wildcard_api.h"
#include "engine/device/device.h"
#include "foundation/files/json_service.h"
#include "foundation/requests/http_request.h"

namespace OrvikGames::Tamsic {

void BindApi(Bindings& bindings) {
  bindings.Single<JSONService>().As<IJSONService>();
  bindings.PerRequest<HttpRequest>().As<IHttpRequest>();
  bindings.Single<HttpRequestFactory>();
  bindings.Single<ApiProvider>().As<IApiProvider>();
  bindings.Single<TamsicApi>().As<ITamsicApi>();
  bindings.Single<ClansApi>().As<IClansApi>();
  bindings.Single<CustomisationApi>().As<ICustomisationApi>();
  bindings.Single<GachaApi>().As<IGachaApi>();
  bindings.Single<ItemsApi>().As<IItemsApi>();
  bindings.Single<LiveEventsApi>().As<ILiveEventsApi>();
  bindings.Single<MatchMakingApi>().As<IMatchMakingApi>();
  bindings.Single<MessageApi>().As<IMessageApi>();
  bindings.Single<NotificationsApi>().As<INotificationsApi>();
  bindings.Single<PlayerApi>().As<IPlayerApi>();
  bindings.Single<ProfilesApi>().As<IProfilesApi>();
  bindings.Single<StoreApi>().As<IStoreApi>();
  bindings.Single<TrainingCagesApi>().As<ITrainingCagesApi>();
  bindings.Single<WildcardApi>().As<IWildcardApi>();
}

ApiClient::ApiClient(IHttpClient& http)
    : folders(Folders::Find(home_.Path())),
      assets_(folders.packaged),
      texts_(assets_),
      container_([&] {
        Bindings bindings;
        bindings.Instance(&http);
        bindings.Instance(&log).As<IGameLogger>();
        bindings.Instance(&folders);
        bindings.Instance(&texts_);
        bindings.Instance(&MainLoop::Current().Clock());
        bindings.Instance(std::make_shared<LocalDevice>(AppFacts{"1.2.3"})).As<IDevice>();
        BindApi(bindings);
        return bindings;
      }()),
      provider(*container_.Resolve<IApiProvider>()),
      api(*container_.Resolve<ITamsicApi>()),
      wildcards(*container_.Resolve<IWildcardApi>()) {}

}  // namespace OrvikGames::Tamsic
