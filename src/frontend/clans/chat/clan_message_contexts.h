#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "foundation/views/view_model.h"
#include "frontend/clans/chat/clan_message_models.h"

namespace OrvikGames::Tamsic {

class Button;
class ClanMessageViewModel;
class IClanChatService;
class IClansApi;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class ITamsicApi;

// A message, and what the player can do about it. What he may not do has no callback.
struct ClanMessageContextModel {
  Shared<ClanTextMessageModel> message;
  Delegate<> on_restore_button_clicked, on_delete_button_clicked, on_report_button_clicked;
};

// Shows the dialog of a message. Members can report it, officers delete it or bring it back.
class ClanMessageContexts final : public IDisposable, public HasNeeds {
 public:
  void ShowClanMessageContextScreen(const Shared<ClanTextMessageModel>& message);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  using Request = Observable<Unit> (IClansApi::*)(const std::string& message_id);

  Observable<Unit> Send(Request request, const std::string& message_id) const;
  // Asks first. The texts are those of the key with "_TITLE", "_DESC" and "_BUTTON".
  void Ask(const std::string& key, const Observable<Unit>& confirmed);

  Need<ITamsicApi> api_{this};
  Need<IClanChatService> chat_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Shared<class IDialog> context_;
  Subscriptions subscriptions_;
};

// The content of the dialog "ClanMessageContext".
class ClanMessageContextViewModel final : public ViewModelOf<ClanMessageContextModel> {
 public:
  static void Describe(Fields<ClanMessageContextViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<ClanMessageViewModel> message_;
  Ref<Button> restore_button_, delete_button_, report_button_;
};

}  // namespace OrvikGames::Tamsic
