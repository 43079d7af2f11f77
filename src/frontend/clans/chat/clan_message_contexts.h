#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "foundation/views/view_model.h"
#include "frontend/clans/chat/clan_message_models.h"
#include "ui/popups/confirmation_models.h"

namespace OrvikGames::Tamsic {

class ClanMessageViewModel;
class IClanChatService;
class IClansApi;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class ITamsicApi;
class RequestButton;

// A message, and what the player can do about it. What he may not do is empty.
struct ClanMessageContextModel {
  Shared<ClanTextMessageModel> message;
  ConfirmClicked on_restore_button_clicked, on_delete_button_clicked, on_report_button_clicked;
};

// Shows the dialog of a message. Members can report it, officers delete it or bring it back.
class ClanMessageContexts final : public HasNeeds {
 public:
  void ShowClanMessageContextScreen(const Shared<ClanTextMessageModel>& message);

 private:
  using Request = Observable<Unit> (IClansApi::*)(const std::string& message_id);

  Observable<Unit> Send(Request request, const std::string& message_id) const;
  // Asks first, and yields once that is done. The texts are those of the key with "_TITLE", "_DESC" and "_BUTTON".
  Observable<Unit> Ask(const std::string& key, const Observable<Unit>& confirmed) const;

  Need<ITamsicApi> api_{this};
  Need<IClanChatService> chat_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
};

// The content of the dialog "ClanMessageContext".
class ClanMessageContextViewModel final : public ViewModelOf<ClanMessageContextModel> {
 public:
  static void Describe(Fields<ClanMessageContextViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<ClanMessageViewModel> message_;
  Ref<RequestButton> restore_button_, delete_button_, report_button_;
};

}  // namespace OrvikGames::Tamsic
