#pragma once

#include <optional>
#include <string>

#include "engine/reactive/observable.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

class IApiProvider;
class IConfigService;

// The deployments of the backend, at the top of the configuration.
struct ClustersConfig {
  struct ClusterConfig {
    std::string api_root, console_endpoint;
    // The server of the live assets.
    std::string updates_url;

    static void Describe(Fields<ClusterConfig>& fields);
  };

  OrderedMap<std::string, ClusterConfig> clusters;
  std::string default_cluster;

  static void Describe(Fields<ClustersConfig>& fields);
  static Observable<ClustersConfig> FromConfigService(IConfigService& config_service);

  // The wanted cluster, or else the default one. Null if that is not listed either.
  const ClusterConfig* Find(const std::optional<std::string>& target_cluster) const;

  // Points the provider at that cluster. Throws if there is none.
  void Choose(const std::optional<std::string>& target_cluster, IApiProvider& api) const;
};

}  // namespace OrvikGames::Tamsic
