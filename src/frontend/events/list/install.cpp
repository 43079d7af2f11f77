/*
 * Provides the event list's installation hook, which leaves the Installation untouched.
 */
#include "frontend/events/list/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallEventList(Installation&) {}

}  // namespace OrvikGames::Tamsic
