#pragma once

#include <string>

#include "battle/connection/state/delta.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

// Changes a document, which is an object and stays one. An index that is out of range in the last step is logged, if
// there is a logger, and passed over; a path that leads nowhere throws JsonError.
void ApplyDelta(const Delta& delta, Json& document, IGameLogger* logger);

// Such as "teams/0/hand".
std::string FormatPath(const Json::List& path);

}  // namespace OrvikGames::Tamsic
