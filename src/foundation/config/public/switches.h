#pragma once

#include <string_view>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IConfigService;

// A single flag of the configuration, such as "/frontend/helpButtonEnabled": now, then at each change. One that is
// missing is off.
Observable<bool> IsSwitchedOn(IConfigService& config, std::string_view path);

}  // namespace OrvikGames::Tamsic
