#include "frontend/store/shop/purchase_store_item.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/request_operators.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/store/shop/i_store_service.h"
#include "game/state/game_state_repository.h"
#include "game/state/init_operators.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void PurchaseStoreItem::Describe(Fields<PurchaseStoreItem>& fields) {
  using Self = PurchaseStoreItem;
  fields("shopItemId", &Self::shop_item_id_)("finishProgressDelayTime", &Self::finish_progress_delay_time_);
  fields("returnReward", &Self::return_reward_)("closeDialog", &Self::close_dialog_);
}

void PurchaseStoreItem::Declare(ComponentRules& rules) {
  rules.Needs<Button>();
}

void PurchaseStoreItem::OnStart() {
  const auto clicks = Object().GetComponent<Button>()->Clicked();
  (clicks | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase | InitFlags::Store))
      .Subscribe([this] { Purchase(); })
      .AddTo(Lifetime());
}

// The press may close the dialog in which the button lies, and the scene may go: the purchase does not end with them.
void PurchaseStoreItem::Purchase() {
  if (IsPurchaseInProgress()) return;
  SetInProgress(true);
  const Shared<IDialog> offer = close_dialog_ ? DialogContentRoot::DialogFor(*close_dialog_) : nullptr;
  const Observable<Unit> purchase = Buy(offer);
  if (offer) offer->Close(DialogResult::Ok);
  routine_runner_->StartRoutine(FollowToEnd(purchase, finish_progress_delay_time_, this));
}

// Ends when the profile tells what was bought, so that nobody buys it again by mistake.
Observable<Unit> PurchaseStoreItem::Buy(const Shared<IDialog>& offer) {
  if (shop_item_id_.empty()) return Return(Unit());
  const auto reopen = [offer, button = Ref(*this)](const std::exception_ptr&) {
    if (offer && button) button->Reopen(*offer);
  };
  const auto show = [reveals = return_reward_, gacha = &*gacha_service_, routines = &*routine_runner_,
                     repository = &*game_state_repository_](const Shared<const AwardItemsEvent>& award) {
    if (!award || !reveals) return Return(Unit());
    routines->StartRoutine(gacha->RevealGachaPackContents(award));
    return repository->RefreshPlayerProfile();
  };
  return store_service_->PurchaseItem(shop_item_id_, return_reward_) | DoOnError(reopen) | UseLoadingCounter(Object()) |
         UseErrorService(Object()) | FlatMap(show);
}

// Before the player reads what went wrong, which may be told by a dialog, too: that belongs above the offer.
void PurchaseStoreItem::Reopen(const IDialog& offer) const {
  ShowDialogParameters parameters = offer.ShowParameters();
  // The closed one may still be on its way out.
  parameters.allow_duplicates_in_queue = parameters.allow_duplicates_in_stack = true;
  dialogs_->ShowDialog(std::move(parameters));
}

Routine PurchaseStoreItem::FollowToEnd(Observable<Unit> purchase, float pause, Ref<PurchaseStoreItem> button) {
  co_await EndOf(purchase);
  co_await WaitFor(FromSeconds(pause), ClockKind::Real);
  if (button) button->SetInProgress(false);
}

void PurchaseStoreItem::SetInProgress(bool in_progress) {
  Object().GetComponent<Button>()->SetInteractable(!in_progress);
  purchase_in_progress_.Set(in_progress);
}

}  // namespace OrvikGames::Tamsic
