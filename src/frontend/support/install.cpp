/*
 * Makes the help button, the support centre and the ticket dialog known to the given Installation.
 */
#include "frontend/support/install.h"

#include "engine/scene/installation.h"

#include "help_button_handler.h"
#include "support_views.h"

namespace OrvikGames::Tamsic {

void InstallSupport(Installation& game) {
  game.Components<HelpButtonHandler, SupportCenterUIHandler, SupportTicketCreationUIHandler>();
}

}  // namespace OrvikGames::Tamsic
