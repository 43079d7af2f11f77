/*
 * Opens the dialog of a text message and carries out what the player picks there. The model gets
 * at most one action, chosen by whether he may moderate and whether the message is deleted, and
 * the view shows a button only for an action that is set. A press asks the model for an observable
 * and hands it to the button. Requests are deferred, so building an action sends nothing yet.
 */
#include "clan_message_contexts.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/are_you_sure.h"
#include "ui/popups/request_button.h"

#include "clan_message_views.h"

namespace OrvikGames::Tamsic {

void ClanMessageContexts::ShowClanMessageContextScreen(const Shared<ClanTextMessageModel>& message) {
  const auto model = std::make_shared<ClanMessageContextModel>();
  // As it is now. Here, a press on it leads no further.
  model->message = std::make_shared<ClanTextMessageModel>(*message);
  model->message->on_message_clicked = {};
  const std::string& id = message->message.message_id;
  // Both lambdas hold their own copy of the id, because they run after this method has returned.
  const auto mark = [this, id](bool is_deleted) { return [=, this] { chat_->MarkDeleted(id, is_deleted); }; };
  // A moderator gets restore for a deleted message and delete for any other. Everyone else gets
  // report, or nothing at all if the message is deleted. Restoring is the one action that does not
  // ask first.
  if (message->may_moderate && message->deleted) {
    model->on_restore_button_clicked = [=, this] { return Send(&IClansApi::RestoreMessage, id) | Do(mark(false)); };
  } else if (message->may_moderate) {
    // The message is marked in the chat only once the request yields, not when the button is
    // pressed.
    const Observable<Unit> remove = Send(&IClansApi::DeleteMessage, id) | Do(mark(true));
    model->on_delete_button_clicked = [=, this] { return Ask("CLANS_DELETE_MESSAGE", remove); };
  } else if (!message->deleted) {
    const Observable<Unit> report = Send(&IClansApi::ReportMessage, id);
    model->on_report_button_clicked = [=, this] { return Ask("CLANS_REPORT_MESSAGE", report); };
  }
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_message_context, Return(model)));
}

Observable<Unit> ClanMessageContexts::Send(Request request, const std::string& message_id) const {
  // Defer makes the call anew for each subscription, so that a confirmation can hold this
  // observable without sending anything.
  return Defer([=, this] { return (api_->Clans().*request)(message_id); }) | UseLoadingCounter(*loading_) |
         UseErrorService(*errors_);
}

Observable<Unit> ClanMessageContexts::Ask(const std::string& key, const Observable<Unit>& confirmed) const {
  // The confirmation screen gets the request itself as its action, and what it was given starts
  // only when that is subscribed to.
  const auto model = std::make_shared<ConfirmationScreenModel>(
      ConfirmationScreenModel{key + "_TITLE", key + "_DESC", key + "_BUTTON", [confirmed] { return confirmed; }});
  return Confirmation(dialogs_->ShowDialog(DialogOf(ContentSceneNames::confirmation_screen, Return(model))));
}

void ClanMessageContextViewModel::Describe(Fields<ClanMessageContextViewModel>& fields) {
  using View = ClanMessageContextViewModel;
  fields("message", &View::message_)("restoreButton", &View::restore_button_);
  fields("deleteButton", &View::delete_button_)("reportButton", &View::report_button_);
}

void ClanMessageContextViewModel::OnStart() {
  const auto forward = [this](const Ref<RequestButton>& button, ConfirmClicked ClanMessageContextModel::*action) {
    const auto send = [this, button, action] {
      // Model and action are looked up at the time of the press, so one subscription serves
      // whichever model the view has by then.
      if (Model() && (*Model()).*action) button->Send(((*Model()).*action)(), DialogResult::Abort);
    };
    button->Clicked().Subscribe(send).AddTo(Lifetime());
  };
  forward(restore_button_, &ClanMessageContextModel::on_restore_button_clicked);
  forward(delete_button_, &ClanMessageContextModel::on_delete_button_clicked);
  forward(report_button_, &ClanMessageContextModel::on_report_button_clicked);
}

void ClanMessageContextViewModel::OnModelChanged() {
  const ClanMessageContextModel& context = *Model();
  message_->SetModel(context.message);
  const auto show = [](const Ref<RequestButton>& button, const ConfirmClicked& action) {
    // An empty action means that the player may not do this, and hides its button.
    button->Object().SetActive(action != nullptr);
  };
  show(restore_button_, context.on_restore_button_clicked);
  show(delete_button_, context.on_delete_button_clicked);
  show(report_button_, context.on_report_button_clicked);
}

}  // namespace OrvikGames::Tamsic
