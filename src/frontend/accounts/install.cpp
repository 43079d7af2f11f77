#include "frontend/accounts/install.h"

#include "engine/scene/installation.h"

#include "account_deletion_service.h"
#include "cancel_delete_account_view_model.h"

namespace OrvikGames::Tamsic {

void InstallAccounts(Installation& game) {
  game.Components<CancelDeleteAccountViewModel>();
  game.Single<AccountDeletionService>().As<IAccountDeletionService, IConfigProvider>();
  game.PerRequest(&IAccountDeletionService::CreateCancelDeleteAccountModel).WithId("CancelDeleteAccount");
}

}  // namespace OrvikGames::Tamsic
