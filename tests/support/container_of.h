#pragma once

#include <type_traits>

#include "engine/container/bindings.h"

namespace OrvikGames::Tamsic {

// Holds a test's own services, each under the contract that is named for it:
//     ContainerOf<IGameLogger, IHttpClient>(log_, http_).Inject(service_);
template <class... Contracts>
Container ContainerOf(std::type_identity_t<Contracts>&... services) {
  Bindings bindings;
  (bindings.Instance<Contracts*>(&services), ...);
  return Container(std::move(bindings));
}

}  // namespace OrvikGames::Tamsic
