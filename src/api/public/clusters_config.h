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

    static void Describe(Fields<ClusterConfig>& fields);
  };

  OrderedMap<std::string, ClusterConfig> clusters;
  std::string default_cluster;

  static void Describe(Fields<ClustersConfig>& fields);
  static Observable<ClustersConfig> FromConfigService(IConfigService& config_service);

  // Points the provider at the wanted cluster, or else at the default one. Throws if that is not listed either.
  void Choose(const std::optional<std::string>& target_cluster, IApiProvider& api) const;
};

}  // namespace OrvikGames::Tamsic
