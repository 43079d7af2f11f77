#pragma once

#include <string_view>

#include "engine/reactive/observable.h"
#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

// The backend.
class ITamsicApi {
 public:
  virtual ~ITamsicApi() = default;

  // Sends an analytics event.
  virtual Observable<Unit> Track(std::string_view event_id, const Json::Object& payload) = 0;
};

}  // namespace OrvikGames::Tamsic
