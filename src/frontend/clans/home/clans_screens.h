/*
 * Declares what builds and feeds the models of the clans' page, together with the services it
 * draws on. The one public method yields the screen's model, and the home page's model comes along
 * inside it. The private methods either follow a group of sources or fill in a part of the home
 * model.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

#include "clans_screen_models.h"

namespace OrvikGames::Tamsic {

class ClanDedications;
class ClanForms;
class ClanOfficers;
class ClanSearch;
class FriendlyBattles;
class GameStateRepository;
class IClanChatService;
class IConfigService;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class INotificationsService;
class ITamsicApi;
struct PlayerProfile;

// Makes the models of the clans' page of the menu.
class ClansScreens final : public HasNeeds {
 public:
  // Each call makes a new set of models. Their callbacks hold a plain pointer to this object, so
  // it has to outlive them.
  Observable<Shared<ClansScreenModel>> CreateClansScreenModel();

 private:
  struct Battles;
  struct Dedications;

  Observable<Shared<ClanHomeModel>> CreateClanHomeModel();
  void SetClan(ClanHomeModel& model, const std::optional<PlayerClan>& clan, int notifications) const;
  // Not const, unlike SetClan, because the callback it sets opens a dialog through this object.
  void SetNotice(ClanHomeModel& model, const std::optional<GetChannelResponse>& channel, int length);
  Observable<Battles> FollowBattles() const;
  Observable<Dedications> FollowDedications() const;
  void ShowStickyMessageScreen(const std::string& text, int length);
  void ShowMessageScreen();

  Need<IClansService> clans_{this};
  Need<ClanSearch> search_{this};
  Need<ClanForms> forms_{this};
  Need<ClanDedications> dedications_{this};
  Need<ClanOfficers> officers_{this};
  Need<FriendlyBattles> battles_{this};
  Need<IClanChatService> chat_{this};
  Need<INotificationsService, NotificationInboxType::Clan> inbox_{this};
  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
};

}  // namespace OrvikGames::Tamsic
