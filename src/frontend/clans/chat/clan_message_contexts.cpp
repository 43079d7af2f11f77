#include "clan_message_contexts.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/confirmation_models.h"

#include "clan_message_views.h"

namespace OrvikGames::Tamsic {

void ClanMessageContexts::ShowClanMessageContextScreen(const Shared<ClanTextMessageModel>& message) {
  const auto model = std::make_shared<ClanMessageContextModel>(ClanMessageContextModel{.message = message});
  const std::string& id = message->message.message_id;
  const auto set_deleted = [=, this](bool is_deleted) { return [=, this] { chat_->MarkDeleted(id, is_deleted); }; };
  const auto close = [this] {
    if (context_) context_->Close(DialogResult::Abort);
  };
  if (message->may_moderate && message->deleted) {
    model->on_restore_button_clicked = [=, this] {
      (Send(&IClansApi::RestoreMessage, id) | Do(set_deleted(false))).Subscribe(close).AddTo(subscriptions_);
    };
  } else if (message->may_moderate) {
    model->on_delete_button_clicked = [=, this] {
      Ask("CLANS_DELETE_MESSAGE", Send(&IClansApi::DeleteMessage, id) | Do(set_deleted(true)));
    };
  } else if (!message->deleted) {
    model->on_report_button_clicked = [=, this] {
      Ask("CLANS_REPORT_MESSAGE", Send(&IClansApi::ReportMessage, id));
    };
  }
  context_ = dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::clan_message_context,
                                   .focus = ShowsModel(model),
                                   .blur_background = true,
                                   .fade_background = true});
}

Observable<Unit> ClanMessageContexts::Send(Request request, const std::string& message_id) const {
  return Defer([=, this] { return (api_->Clans().*request)(message_id); }) | UseLoadingCounter(*loading_) |
         UseErrorService(*errors_);
}

void ClanMessageContexts::Ask(const std::string& key, const Observable<Unit>& confirmed) {
  const auto model = std::make_shared<ConfirmationScreenModel>(
      ConfirmationScreenModel{key + "_TITLE", key + "_DESC", key + "_BUTTON", [confirmed] { return confirmed; }});
  const Shared<IDialog> question = dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::confirmation_screen,
                                                         .focus = ShowsModel(model),
                                                         .blur_background = true,
                                                         .fade_background = true});
  const auto close_both = [context = context_](DialogResult result) {
    if (context && result == DialogResult::Ok) context->Close(DialogResult::Abort);
  };
  if (question) question->Result().Subscribe(close_both).AddTo(subscriptions_);
}

void ClanMessageContextViewModel::Describe(Fields<ClanMessageContextViewModel>& fields) {
  using View = ClanMessageContextViewModel;
  fields("message", &View::message_)("restoreButton", &View::restore_button_);
  fields("deleteButton", &View::delete_button_)("reportButton", &View::report_button_);
}

void ClanMessageContextViewModel::OnStart() {
  Forward(restore_button_->Clicked(), &ClanMessageContextModel::on_restore_button_clicked);
  Forward(delete_button_->Clicked(), &ClanMessageContextModel::on_delete_button_clicked);
  Forward(report_button_->Clicked(), &ClanMessageContextModel::on_report_button_clicked);
}

void ClanMessageContextViewModel::OnModelChanged() {
  const ClanMessageContextModel& context = *Model();
  message_->SetModel(context.message);
  restore_button_->Object().SetActive(static_cast<bool>(context.on_restore_button_clicked));
  delete_button_->Object().SetActive(static_cast<bool>(context.on_delete_button_clicked));
  report_button_->Object().SetActive(static_cast<bool>(context.on_report_button_clicked));
}

}  // namespace OrvikGames::Tamsic
