/*
 * Declares the views of the account screens: the search for an account, a single account, the
 * choice between several, and the permission for ad tracking. Each is bound to one type of model
 * through ViewModelOf and is told of a new one in OnModelChanged. The choice view fills its layout
 * with account views lent by a pool, and gives them back when it is destroyed.
 */
#pragma once

#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "platform/ad_tracking_permission_model.h"

#include "account_models.h"

namespace OrvikGames::Tamsic {

class Button;
class IConfigService;
class Image;
class LocalisedText;

class AccountRetrievalViewModel final : public ViewModelOf<AccountRetrievalModel> {
 public:
  static void Describe(Fields<AccountRetrievalViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowLogin();

  Need<IConfigService> config_{this};
  Ref<LocalisedText> service_text_, login_text_;
  Ref<Image> service_icon_;
  // One takes the place of the other.
  Ref<SceneObject> sign_in_offer_, code_offer_;
  Ref<SceneObject> busy_;
  Ref<Button> login_button_, new_player_button_, privacy_policy_button_, terms_button_;
  // Whether the sign-in is offered only where the configuration has it.
  bool check_remote_config_ = false;
  bool is_linking_enabled_ = false;
};

class AccountInfoViewModel final : public ViewModelOf<AccountInfoModel> {
 public:
  // InstallAccounts binds this type to "accounts/account" with an initial size of 3;
  // AccountChoiceViewModel asks for it by the same type.
  class Pool final : public CustomComponentMemoryPool<AccountInfoViewModel> {};

  static void Describe(Fields<AccountInfoViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> title_text_, display_name_text_, profile_id_text_, rank_text_, select_text_;
  Ref<Button> select_button_;
};

class AccountChoiceViewModel final : public ViewModelOf<AccountChoiceModel> {
 public:
  static void Describe(Fields<AccountChoiceViewModel>& fields);

 private:
  void OnModelChanged() override;
  void OnDestroy() override { rows_.Clear(*pool_); }

  // Declared before rows_, so it is destroyed after them.
  Need<AccountInfoViewModel::Pool> pool_{this};
  Ref<LocalisedText> explanation_text_;
  Ref<SceneObject> accounts_layout_;
  PooledRows<AccountInfoViewModel::Pool> rows_;
};

class AdTrackingPermissionViewModel final : public ViewModelOf<AdTrackingPermissionModel> {
 public:
  static void Describe(Fields<AdTrackingPermissionViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override {}

  Ref<Button> proceed_button_;
};

}  // namespace OrvikGames::Tamsic
