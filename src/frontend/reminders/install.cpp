#include "frontend/reminders/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallReminders(Installation&) {}

}  // namespace OrvikGames::Tamsic
