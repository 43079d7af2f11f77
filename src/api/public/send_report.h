#pragma once

#include <string>

#include "engine/lifetime/subscription.h"
#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

class ITamsicApi;

// Sends an analytics event for which nobody waits. One that is lost is not for the player.
Subscription SendReport(ITamsicApi& api, const std::string& event_id, const Json::Object& payload);

}  // namespace OrvikGames::Tamsic
