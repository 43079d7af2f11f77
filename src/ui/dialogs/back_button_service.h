#pragma once

#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/scene/component_type.h"
#include "ui/dialogs/i_back_button_service.h"

namespace OrvikGames::Tamsic {

class IDialogService;
class Input;
class Lifecycle;

class BackButtonService final : public IBackButtonService, public IDisposable, public HasNeeds {
 public:
  bool AddBackButtonHandler(IBackButtonHandler& handler) override;
  bool RemoveBackButtonHandler(IBackButtonHandler& handler) override;
  void HandleBackPressed() override;

  void Dispose() override;

 private:
  void AskWhetherToQuit();

  Need<IDialogService> dialog_service_{this};
  Need<Lifecycle> lifecycle_{this};
  // That on top comes last.
  std::vector<IBackButtonHandler*> handlers_;
  SubscriptionSlot question_;
};

// Hears the back key of the phone, which is the escape key elsewhere; but not if somebody took it who writes.
class BackButtonProvider final : public Component {
 private:
  void OnLateUpdate() override;

  Need<IBackButtonService> back_button_service_{this};
  Need<const Input> input_{this};
};

}  // namespace OrvikGames::Tamsic
