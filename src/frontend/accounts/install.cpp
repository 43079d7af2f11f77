/*
 * Registers the account screens and services with the container: the components, one instance of
 * each service, a pool for the account views, and the factories that make the models under the ids
 * of their screens. Some services are bound to interfaces, while AccountRetrieval and RestoreCodes
 * are registered by their class alone.
 */
#include "frontend/accounts/install.h"

#include "engine/scene/installation.h"

#include "account_deletion_service.h"
#include "account_link_controller.h"
#include "account_linking_view_service.h"
#include "account_retrieval.h"
#include "account_service.h"
#include "account_views.h"
#include "cancel_delete_account_view_model.h"
#include "restore_code_views.h"
#include "restore_codes.h"

namespace OrvikGames::Tamsic {

void InstallAccounts(Installation& game) {
  game.Components<AccountChoiceViewModel, AccountInfoViewModel, AccountLinkController, AccountRetrievalViewModel,
                  AdTrackingPermissionViewModel, CancelDeleteAccountViewModel, RestoreTokenViewModel,
                  UserAccountRestorationViewModel>();
  game.Single<AccountDeletionService>().As<IAccountDeletionService, IConfigProvider>();
  game.Single<AccountLinkingViewService>().As<IAccountLinkingViewService>();
  game.Single<AccountRetrieval>();
  game.Single<RestoreCodes>();
  game.Single<AccountService>().As<IAccountService>();
  BindPool<AccountInfoViewModel::Pool>(game, "accounts/account", {.initial_size = 3});
  game.PerRequest(&IAccountDeletionService::CreateCancelDeleteAccountModel).WithId("CancelDeleteAccount");
  game.PerRequest(&AccountRetrieval::CreateAccountRetrievalModel).WithId("AccountRetrievalScreen");
  game.PerRequest(&AccountRetrieval::CreateCodeEntryModel).WithId("AccountRetrievalCode");
  // The factory makes a new model on each call, but they all lead to the one RestoreCodes, whose
  // is_creating_ therefore holds for all of them.
  game.PerRequest(&RestoreCodes::CreateUserAccountRestorationModel).WithId("UserAccountRestorationScreen");
}

}  // namespace OrvikGames::Tamsic
