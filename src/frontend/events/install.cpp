/*
 * Installs all that live events need by handing the same installation to the installer of each
 * part in turn, and registers the event service last.
 */
#include "frontend/events/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/arenas/install.h"
#include "frontend/events/battlepass/install.h"
#include "frontend/events/campaigns/install.h"
#include "frontend/events/list/install.h"
#include "frontend/events/prizes/install.h"
#include "frontend/events/rules/install.h"
#include "frontend/events/seasons/install.h"
#include "frontend/events/state/install.h"

#include "live_event_service.h"

namespace OrvikGames::Tamsic {

void InstallEvents(Installation& game) {
  InstallEventState(game);
  InstallEventPrizes(game);
  InstallEventRules(game);
  InstallArenas(game);
  InstallSeasons(game);
  InstallCampaigns(game);
  InstallBattlepass(game);
  InstallEventList(game);
  // Registered as its interface, so users can ask for ILiveEventService without knowing the class.
  game.Single<LiveEventService>().As<ILiveEventService>();
}

}  // namespace OrvikGames::Tamsic
