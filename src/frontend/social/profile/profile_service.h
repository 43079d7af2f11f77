/*
 * Declares the service that opens player profiles and supplies models for plates and battle
 * scenes. The methods yield streams, and what they draw on is held as needs resolved through the
 * container.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/types/enums.h"
#include "frontend/contracts/i_profile_service.h"

namespace OrvikGames::Tamsic {

class IBattleService;
class IConfigService;
class ICustomisationService;
class IDialogService;
class INotificationsService;
class ITamsicApi;
class PlayerProfileScreens;

class ProfileService final : public IProfileService, public HasNeeds {
 public:
  Observable<Unit> ShowPlayerProfile(const std::string& player_id) override;
  Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState> battle_state) override;
  // With show_ctas false, the text of the badge is left at its default.
  Observable<Shared<NamePlateModel>> CreateNamePlateModel(const std::string& player_id, bool show_ctas) override;
  Observable<Shared<YourTurnModel>> CreateYourTurnModel(const std::string& player_id) override;

 private:
  Need<ITamsicApi> api_{this};
  Need<IBattleService> battles_{this};
  Need<IConfigService> config_{this};
  Need<ICustomisationService> customisations_{this};
  Need<IDialogService> dialogs_{this};
  // The inbox of the player, not that of the clan; its number becomes the badge of
  // CreateNamePlateModel.
  Need<INotificationsService, NotificationInboxType::Player> inbox_{this};
  Need<PlayerProfileScreens> screens_{this};
};

}  // namespace OrvikGames::Tamsic
