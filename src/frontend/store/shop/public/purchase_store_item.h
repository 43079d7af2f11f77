#pragma once

#include <string>

#include "engine/reactive/subject.h"
#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialog;
class IDialogService;
class IGachaService;
class IRoutineRunner;
class IStoreService;

// Lets the button beside it buy one item of the store at once, without a preview.
//
// Until the purchase has ended, however it does, the button cannot be used. Then it can be, and the stream says so: the
// time for the view around it to decide about its button.
class PurchaseStoreItem final : public Component {
 public:
  static void Describe(Fields<PurchaseStoreItem>& fields);
  static void Declare(ComponentRules& rules);

  // Now, then at each change.
  Observable<bool> PurchaseInProgress() const { return purchase_in_progress_; }
  bool IsPurchaseInProgress() const { return purchase_in_progress_.Value(); }

  const std::string& ShopItemId() const { return shop_item_id_; }
  void SetShopItemId(std::string id) { shop_item_id_ = std::move(id); }

 private:
  void OnStart() override;
  void Purchase();
  Observable<Unit> Buy(const Shared<IDialog>& offer);
  void Reopen(const IDialog& offer) const;
  static Routine FollowToEnd(Observable<Unit> purchase, float pause, Ref<PurchaseStoreItem> button);
  void SetInProgress(bool in_progress);

  Need<GameStateRepository> game_state_repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGachaService> gacha_service_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<IStoreService> store_service_{this};

  std::string shop_item_id_;
  float finish_progress_delay_time_ = 1;
  // Whether what was bought is shown at once; otherwise it comes with the next profile.
  bool return_reward_ = false;
  // Something in the dialog that a press closes, and a failure opens again.
  Ref<SceneObject> close_dialog_;
  Property<bool> purchase_in_progress_;
};

}  // namespace OrvikGames::Tamsic
