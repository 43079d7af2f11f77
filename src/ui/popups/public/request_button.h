#pragma once

#include <set>

#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

// For the button of a dialog that sends something; a view names it as its Ref<RequestButton>:
//
//   confirm_button_->Clicked().Subscribe([this] { confirm_button_->Send(Redeem(), DialogResult::Ok); })
//
// While its dialog waits for the answer, the button rests, so that nothing is sent twice. If the player leaves
// meanwhile and the same content shows another dialog, the answer does not close that one, nor keep its button from
// use.
class RequestButton final : public Component {
 public:
  using AddedByReferences = void;

  static void Declare(ComponentRules& rules);

  Observable<Unit> Clicked() const;
  // Whether it can be pressed when it does not wait.
  void SetInteractable(bool is_interactable);
  // The dialog closes with the result once the request yields. After a failure it stays, and the button can be pressed
  // again.
  void Send(const Observable<Unit>& request, DialogResult result);

 private:
  void OnEnable() override { Update(); }
  void Update();

  bool is_interactable_ = true;
  std::set<Shared<IDialog>> waiting_;
};

}  // namespace OrvikGames::Tamsic
