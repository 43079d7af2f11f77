#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Json;

// A service that lays a part of its own over the configuration.
class IConfigProvider {
 public:
  virtual ~IConfigProvider() = default;

  // The heavier layer wins.
  virtual int ConfigurationWeight() const = 0;
  // Each value is the whole layer: an object, or none while the service has nothing to say.
  virtual Observable<Shared<const Json>> Configuration() = 0;
};

}  // namespace OrvikGames::Tamsic
