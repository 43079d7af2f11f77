#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class IAccountDeletionService;
class IAccountService;
class IConfigService;
class IDialogService;
class IPlatformLoginService;

// What the player can do with his account: find another one again, part it from the platform's sign-in, and delete it.
class AccountSettingsViewModel final : public Component {
 public:
  static void Describe(Fields<AccountSettingsViewModel>& fields);

 private:
  void OnStart() override;
  void OnLateUpdate() override;
  void ShowOptions();
  void ConfirmDeletion();

  Need<IAccountDeletionService> deletion_{this};
  Need<IAccountService> accounts_{this};
  Need<IConfigService> config_service_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Ref<Button> account_restoration_button_, platform_delete_account_button_, delete_account_button_;
  // What the platform has to do with the account: there only while it has any of these to offer.
  Ref<SceneObject> platform_panel_;
  std::vector<Ref<SceneObject>> platform_game_objects_;
  bool is_parting_ = false;
};

}  // namespace OrvikGames::Tamsic
