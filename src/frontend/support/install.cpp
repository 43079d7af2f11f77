#include "frontend/support/install.h"

#include "engine/scene/installation.h"

#include "support_views.h"

namespace OrvikGames::Tamsic {

void InstallSupport(Installation& game) {
  game.Components<SupportCenterUIHandler, SupportTicketCreationUIHandler>();
}

}  // namespace OrvikGames::Tamsic
