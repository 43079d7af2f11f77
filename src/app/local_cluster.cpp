#include "local_cluster.h"

#include "api/clusters_config.h"
#include "app/game.h"
#include "engine/devgui/dev_gui.h"
#include "engine/log/log.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/folders.h"
#include "foundation/config/i_config_service.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char cluster_name[] = "local";

}  // namespace

void LocalCluster::OnInitialise() {
  bool is_used = false;
  const Subscription present = config_->GetConfig<ClustersConfig>("/").Subscribe(
      [&](const ClustersConfig& clusters) { is_used = clusters.default_cluster == cluster_name; });
  try {
    Open();
  } catch (const std::exception& problem) {
    if (is_used) throw;
    Log::Exception(problem);
  }
}

void LocalCluster::Open() {
  // The clock outlives every service.
  const Shared<const ITimeSource> time(Shared<void>(), &clock_->Source());
  server_.emplace(
      BackendOptions{.state_file = folders_->private_files / "localServer.json",
                     .time = time,
                     .days_ahead = options_->days_ahead,
                     .battle_generation = options_->legacy_battles ? Generation::First : Generation::Second});
}

Observable<Shared<const Json>> LocalCluster::Configuration() {
  const auto layer = std::make_shared<Json>(Json::Object());
  if (!server_) return Return<Shared<const Json>>(layer);
  const std::string& address = server_->Address();
  (*layer)["clusters"][cluster_name] = Json::Object{{"api", address}, {"console", address}, {"updatesUrl", address}};
  return Return<Shared<const Json>>(layer);
}

void LocalCluster::CheatUI(LocalCluster& cluster, DevGui& gui) {
  static const std::pair<const char*, Fault> faults[] = {
      {"Next search takes 10 s", {.kind = Fault::Slow, .path = "/find-match", .times = 1, .delay = 10s}},
      {"Next search finds nobody", {.kind = Fault::Nonsense, .path = "/find-match", .times = 1, .body = "{}"}},
      {"Next upgrade is done, but not answered", {.kind = Fault::CutOff, .path = "/upgrade", .times = 1}},
      {"Next wildcards are spent, but not answered", {.kind = Fault::CutOff, .path = "/wildcards/", .times = 1}},
      {"Next purchase is done, but not answered", {.kind = Fault::CutOff, .path = "/buy", .times = 1}},
      {"Next purchase is refused", {.kind = Fault::Error, .path = "/buy", .times = 1, .code = "item_not_available"}},
      {"Next video is paid for, but not answered", {.kind = Fault::CutOff, .path = "/watched", .times = 1}},
      {"Next pack is opened, but not answered", {.kind = Fault::CutOff, .path = "/open", .times = 1}},
      {"Next card of the day is bought, but not answered",
       {.kind = Fault::CutOff, .path = "/card-shop/purchase", .times = 1}},
      {"The cards of the day have changed at the next purchase",
       {.kind = Fault::Error, .path = "/card-shop/purchase", .times = 1, .code = "card_shop_refresh_required"}},
  };
  static constexpr std::pair<const char*, Shortcut> shortcuts[] = {
      {"Every free slot gets a pack", Shortcut::GivePacks},
      {"All waits are over", Shortcut::EndWaits},
      {"Three awards come at once", Shortcut::GiveAwards},
      {"An award brings some of everything", Shortcut::GiveFeast},
      {"Offers end in a minute", Shortcut::EndOffers}};
  if (!cluster.server_) return;
  for (const auto& [label, fault] : faults) {
    if (gui.Button(label)) cluster.faults_.Add(cluster.server_->SwitchOn(fault));
  }
  for (const auto& [label, shortcut] : shortcuts) {
    if (gui.Button(label)) cluster.server_->GetBackend().Take(shortcut);
  }
}

}  // namespace OrvikGames::Tamsic
