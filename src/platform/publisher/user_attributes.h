#pragma once

#include "engine/lifetime/subscription.h"
#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

class ITamsicApi;

// Tells the backend about the player's device and origin. One that is lost comes again with the next login.
Subscription SendUserAttributes(ITamsicApi& api, const Json::Object& attributes);

}  // namespace OrvikGames::Tamsic
