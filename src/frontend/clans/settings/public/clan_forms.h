#pragma once

#include "api/records/clans.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class ClanDedications;
class Clock;
class GameStateRepository;
class IClansService;
class IConfigService;
class IDialog;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class ILocalisationHelper;
class ITamsicApi;
struct ClanSettingsModel;
struct LocalisationOptions;

// The forms in which a clan is founded or changed.
class ClanForms final : public HasNeeds {
 public:
  Observable<Shared<ClanSettingsModel>> CreateCreateClanModel();
  // Null if it is open already.
  Shared<IDialog> ShowEditClanScreen(const Clan& clan);

 private:
  friend class ClanForm;

  // Asks whether the player is ready to pay. Yields once there is such a clan.
  Observable<Unit> ConfirmAndCreate(Clan clan);
  Observable<Unit> Create(const Clan& clan) const;
  bool HasClan() const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Need<ILocalisationHelper> localisation_{this};
  Need<const LocalisationOptions> languages_{this};
  Need<const Clock> clock_{this};
  Need<IClansService> clans_{this};
  Need<ClanDedications> dedications_{this};
  Need<PlayerRequests, DrawnProfile::OfMenu> requests_{this};  // a clan costs something
};

}  // namespace OrvikGames::Tamsic
