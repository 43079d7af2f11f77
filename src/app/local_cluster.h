#pragma once

#include <optional>

#include "foundation/config/i_config_provider.h"
#include "server/local_server.h"

namespace OrvikGames::Tamsic {

class Clock;
struct Folders;
struct GameOptions;

// Runs the local server inside the client, and offers it to the configuration as the cluster "local".
class LocalCluster final : public IConfigProvider {
 public:
  void Initialise(const Folders& folders, const Clock& clock, const GameOptions& options);

  int ConfigurationWeight() const override { return 0; }
  Observable<Shared<const Json>> Configuration() override;

  LocalServer& GetServer() { return *server_; }

 private:
  std::optional<LocalServer> server_;
};

}  // namespace OrvikGames::Tamsic
