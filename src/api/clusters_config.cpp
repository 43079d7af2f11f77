/*
 * Reads the backend clusters from the configuration and points the API provider at one of them:
 * the wanted one if it is listed, otherwise the default.
 */
#include "api/clusters_config.h"

#include <stdexcept>

#include "api/i_api_provider.h"
#include "engine/text/format.h"
#include "foundation/config/i_config_service.h"

namespace OrvikGames::Tamsic {

void ClustersConfig::ClusterConfig::Describe(Fields<ClusterConfig>& fields) {
  fields("api", &ClusterConfig::api_root)("console", &ClusterConfig::console_endpoint);
  fields("updatesUrl", &ClusterConfig::updates_url);
}

void ClustersConfig::Describe(Fields<ClustersConfig>& fields) {
  fields("clusters", &ClustersConfig::clusters)("defaultCluster", &ClustersConfig::default_cluster);
}

Observable<ClustersConfig> ClustersConfig::FromConfigService(IConfigService& config_service) {
  return config_service.GetConfig<ClustersConfig>("/");
}

auto ClustersConfig::Find(const std::optional<std::string>& target_cluster) const -> const ClusterConfig* {
  // An empty name counts as none, so a missing target and an empty one both lead to the default.
  // The pointer found belongs to this configuration and must not outlive it.
  const auto find = [this](const std::string& name) { return name.empty() ? nullptr : clusters.Find(name); };
  const ClusterConfig* const wanted = find(target_cluster.value_or(""));
  return wanted ? wanted : find(default_cluster);
}

void ClustersConfig::Choose(const std::optional<std::string>& target_cluster, IApiProvider& api) const {
  const ClusterConfig* const cluster = Find(target_cluster);
  // Names the default, which was tried last. Thrown before either setter runs, so the provider
  // keeps its previous addresses.
  if (!cluster) throw std::runtime_error(Format("The configuration lists no cluster '{0}'.", default_cluster));
  api.SetAPIRoot(cluster->api_root);
  api.SetConsoleEndpoint(cluster->console_endpoint);
}

}  // namespace OrvikGames::Tamsic
