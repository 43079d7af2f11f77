#pragma once

#include <string>

#include "api/records/clans.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialog;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class IProfileService;
class ITamsicApi;
struct ClanPermissions;
struct ClanPowerToLocKeyMapping;
struct ConfirmCancelModel;
struct GetProfileSummaryResponse;
struct PlayerProfile;

// What officers can do about the members of their clan, and about those whom it has banned. Each asks first, and its
// dialog goes when the player has lost the right to it.
class ClanOfficers final : public IDisposable, public HasNeeds {
 public:
  void ShowChangeRoleScreen(const GetProfileSummaryResponse& member);
  void ShowClanBanMemberScreen(const GetProfileSummaryResponse& member);
  void ShowUnbanConfirm(const std::string& member_id, const std::string& member_name);
  void ShowClanBanListScreen();
  // Until then it is open. The right is a role of at least this.
  void CloseWithout(ClanPower ClanPermissions::*right, const Shared<IDialog>& dialog);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  Observable<Unit> LossOf(ClanPower ClanPermissions::*right) const;
  // These yield when it is done.
  Observable<Unit> ChangeRole(const std::string& member_id, const std::string& member_name, ClanPower power);
  Observable<Unit> TransferOwnership(const std::string& member_id, const std::string& member_name);
  Observable<Unit> Ban(const std::string& member_id, const std::string& member_name, const std::string& question,
                       int duration);
  Observable<Unit> Send(const Observable<Unit>& request) const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IProfileService> profiles_{this};
  Need<const ClanPowerToLocKeyMapping> power_mappings_{this};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
