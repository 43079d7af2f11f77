/*
 * Assembles the services of one API client around an HTTP client supplied by the test, then
 * resolves the provider and the two APIs from them. The log, the folders and the texts are
 * registered by address, so the client that owns them has to outlive their use.
 */
#include "support/api_client.h"

#include "api/install.h"
#include "engine/device/device.h"
#include "engine/scene/installation.h"
#include "foundation/files/json_service.h"
#include "foundation/requests/http_request.h"

namespace OrvikGames::Tamsic {

ApiClient::ApiClient(IHttpClient& http, Bindings more)
    : folders(Folders::Find(home_.Path())),
      assets_(folders.packaged),
      texts_(assets_),
      services([&] {
        ComponentTypes types;
        Installation all(types);
        all.Instance(&http);
        all.Instance(&log).As<IGameLogger>();
        all.Instance(&folders);
        all.Instance(&texts_);
        // Taken from the main loop that is current during construction.
        all.Instance(&MainLoop::Current().Clock());
        all.Instance(std::make_shared<LocalDevice>(AppFacts{"1.2.3"})).As<IDevice>();
        all.Single<JSONService>().As<IJSONService>();
        all.PerRequest<HttpRequest>().As<IHttpRequest>();
        all.Single<HttpRequestFactory>();
        InstallApi(all);
        // The caller's bindings are moved in last, after the standard ones.
        all.Add(std::move(more));
        return all;
      }()),
      provider(*services.Resolve<IApiProvider>()),
      api(*services.Resolve<ITamsicApi>()),
      wildcards(*services.Resolve<IWildcardApi>()) {}

}  // namespace OrvikGames::Tamsic
