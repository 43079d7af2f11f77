#pragma once

#include <optional>
#include <string>

#include "engine/records/record.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// One entry of the feed of what has changed on the backend.
struct PlayerChangeRawResponse {
  std::string type;
  Json payload;
  std::optional<int> next;  // the offset to ask for next

  static void Describe(Fields<PlayerChangeRawResponse>& fields);
};

struct PlayerChangeResponse {
  PlayerChangeType type = PlayerChangeType::Invalid;
  Json payload;
  std::optional<int> next;

  // A type that this client does not know becomes Invalid.
  static PlayerChangeResponse FromRaw(PlayerChangeRawResponse source);
};

}  // namespace OrvikGames::Tamsic
