#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class ClanDedications;
class ClanForms;
class ClanOfficers;
class Clock;
class GameStateRepository;
class IClansService;
class IConfigService;
class IDialogService;
class IErrorService;
class ILocalisationHelper;
class ILoadingCounter;
class INotificationsService;
class IPlayerChangesService;
class ITamsicApi;
struct LocalisationOptions;

// Shows a clan with all that is known of it, and what the player can do there.
class ClanPages final : public IDisposable, public HasNeeds {
 public:
  void ShowClanScreen(const std::string& clan_id);

  void Dispose() override { request_.Dispose(); }

 private:
  friend class ClanPage;

  // Unless another is under way. It goes on when the page closes.
  void SendOne(const Observable<Unit>& request);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IPlayerChangesService> player_changes_{this};
  Need<IClansService> clans_{this};
  Need<ClanDedications> dedications_{this};
  Need<ClanForms> forms_{this};
  Need<ClanOfficers> officers_{this};
  Need<INotificationsService, NotificationInboxType::Clan> clan_inbox_{this};
  Need<INotificationsService, NotificationInboxType::Player> player_inbox_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Need<ILocalisationHelper> localisation_{this};
  Need<const LocalisationOptions> languages_{this};
  Need<const Clock> clock_{this};
  Subscription request_;
};

}  // namespace OrvikGames::Tamsic
