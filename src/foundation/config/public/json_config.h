#pragma once

#include "engine/records/json.h"

namespace OrvikGames::Tamsic::JSONConfig {

// Lays one document over another. Objects are merged by their keys and lists by their positions, so a layer can never
// shorten a list. A null leaves what is there; any other value replaces it, except that an object or a list within a
// list yields only to one of its own kind.
Json Merge(Json base, const Json& overlay);

}  // namespace OrvikGames::Tamsic::JSONConfig
