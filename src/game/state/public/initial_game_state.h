#pragma once

#include <memory>
#include <string_view>

#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

// The layer of a service that has a say in where the game starts; an empty one while it has no wish.
inline std::shared_ptr<const Json> StartInto(std::string_view state, bool is_wanted) {
  return std::make_shared<const Json>(is_wanted ? Json::Object{{"initialGameState", state}} : Json::Object());
}

}  // namespace OrvikGames::Tamsic
