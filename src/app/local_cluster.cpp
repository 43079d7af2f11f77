#include "local_cluster.h"

#include "app/game.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/folders.h"

namespace OrvikGames::Tamsic {

void LocalCluster::OnInitialise() {
  // The clock outlives every service.
  const Shared<const ITimeSource> time(Shared<void>(), &clock_->Source());
  server_.emplace(
      BackendOptions{.state_file = folders_->private_files / "localServer.json",
                     .time = time,
                     .days_ahead = options_->days_ahead,
                     .battle_generation = options_->legacy_battles ? Generation::First : Generation::Second});
}

Observable<Shared<const Json>> LocalCluster::Configuration() {
  const std::string& address = server_->Address();
  const auto layer = std::make_shared<Json>();
  (*layer)["clusters"]["local"] = Json::Object{{"api", address}, {"console", address}, {"updatesUrl", address}};
  return Return<Shared<const Json>>(layer);
}

}  // namespace OrvikGames::Tamsic
