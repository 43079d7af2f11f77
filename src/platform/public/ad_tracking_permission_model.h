#pragma once

#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

// Says why the phone is about to ask.
struct AdTrackingPermissionModel {
  Delegate<> proceed_clicked;
};

}  // namespace OrvikGames::Tamsic
