#pragma once

#include <map>
#include <string>

#include "foundation/config/i_config_service.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

// With some eighty readers, most of whose sections stay as they are: each path is compared once for each document. A
// section that differs is converted once for all who read it as the same type.
class ConfigService final : public IConfigService {
 public:
  using IConfigService::GetConfig;

  // The documents come as from a BehaviourSubject, on the main thread.
  ConfigService(IGameLogger& logger, Observable<Shared<const Json>> documents)
      : logger_(logger), documents_(std::move(documents)) {}

  Observable<Boxed> GetConfig(std::string_view path, const ConfigType& type) override;

 private:
  class Section;
  class Reader;

  IGameLogger& logger_;
  const Observable<Shared<const Json>> documents_;
  std::map<std::string, Shared<Section>> sections_;
};

}  // namespace OrvikGames::Tamsic
