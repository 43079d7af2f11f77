#pragma once

#include <optional>

#include "engine/container/need.h"
#include "foundation/config/i_config_provider.h"
#include "server/local_server.h"

namespace OrvikGames::Tamsic {

class Clock;
class DevGui;
class IConfigService;
class IErrorService;
class IGameConfig;
class Lifecycle;
struct Folders;
struct GameOptions;

// Runs the local server inside the client, and offers it to the configuration as the cluster "local". If it cannot run,
// only those who would play on it have to know.
class LocalCluster final : public IConfigProvider, public HasNeeds {
 public:
  int ConfigurationWeight() const override { return 0; }
  Observable<Shared<const Json>> Configuration() override;

  LocalServer& GetServer() { return *server_; }
  // None if it cannot run.
  LocalServer* FindServer() { return server_ ? &*server_ : nullptr; }
  // Whoever plays here reads it if the world had to be restored, or begun anew, since its file was damaged.
  static void TellOfDamage(LocalCluster& cluster, IGameConfig& settings, IErrorService& errors);
  // Brings about what is hard to meet by chance.
  static void CheatUI(LocalCluster& cluster, DevGui& gui);
  static void ProgressCheatUI(LocalCluster& cluster, DevGui& gui);
  static void PeopleCheatUI(LocalCluster& cluster, DevGui& gui);
  static void EventCheatUI(LocalCluster& cluster, Lifecycle& lifecycle, DevGui& gui);

 private:
  void OnInitialise() override;

  void Open();
  bool IsPlayedOn(const IGameConfig& settings) const;

  Need<IConfigService> config_{this};
  Need<const Folders> folders_{this};
  Need<const Clock> clock_{this};
  Need<const GameOptions> options_{this};
  std::optional<LocalServer> server_;
  Subscriptions faults_;
  Subscription settings_;
};

}  // namespace OrvikGames::Tamsic
