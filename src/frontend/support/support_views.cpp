/*
 * Runs the two support dialogs. The support centre sends its buttons to the help desk's pages or,
 * for a new request, fills the hidden fields and opens the second dialog. There the player picks
 * an issue type, which is added to the hidden fields before the help desk's own form is shown. The
 * order matters: the general fields are set first, the issue type last.
 */
#include "support_views.h"

#include <functional>

#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/controls/drop_down.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/letter_case.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "platform/i_help_desk.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

// The fields of a request, as the help desk numbers them.
namespace TicketField {
constexpr char type[] = "28517592", product[] = "25238599", user_name[] = "25597895",
               platform_user_id[] = "360009582793", restoration_token[] = "360016721614", platform[] = "25237809",
               issue_type[] = "25237779";
}  // namespace TicketField

}  // namespace

void Describe(EnumNames<SupportIssueType>& names) {
  using enum SupportIssueType;
  // These names also reach the help desk, in lower case, as tag and field value: Payment is sent
  // as "payment". Changing one changes what is sent.
  names(Undefined, "Undefined")(Account, "Account")(Payment, "Payment")(Bug, "Bug")(Abuse, "Abuse");
  names(Gameplay, "Gameplay")(Feedback, "Feedback");
}

void SupportCenterUIHandler::Describe(Fields<SupportCenterUIHandler>& fields) {
  using View = SupportCenterUIHandler;
  fields("faqButton", &View::faq_button_)("createTicketButton", &View::create_ticket_button_);
  fields("myTicketsButton", &View::my_tickets_button_);
}

void SupportCenterUIHandler::OnStart() {
  logger_->InfoFormat("Instance initialised: {0}", Object().Name());
  // Gives each button the same log line before its action. The click handler outlives OnStart(),
  // so it holds copies of the name pointer and the action; the name must therefore be a literal or
  // something else that lasts.
  const auto follow = [this](const Ref<Button>& button, const char* name, std::function<void()> act) {
    const auto click = [=, this] {
      logger_->InfoFormat("{0} Button clicked. Instance: {1}", name, Object().Name());
      act();
    };
    button->Clicked().Subscribe(click).AddTo(Lifetime());
  };
  follow(faq_button_, "FAQ", [this] { help_desk_->ShowHelpCentre(); });
  follow(my_tickets_button_, "MyTickets", [this] { help_desk_->ShowRequests(); });
  follow(create_ticket_button_, "Create Ticket", [this] { CreateTicket(); });
}

void SupportCenterUIHandler::CreateTicket() {
  // The profile may not be there yet. The request can still be made, with the user name and
  // platform id left empty.
  const auto profile = PresentValue(repository_->PlayerProfile());
  // Has to happen before the dialog opens, as that one only adds its field to these.
  help_desk_->SetHiddenFields(
      {{TicketField::type, "Type"},
       {TicketField::product, "quillomarch"},
       {TicketField::user_name, profile ? (*profile)->display_name.value_or("") : ""},
       {TicketField::platform_user_id, profile ? (*profile)->zentar_credentials.platform_user_id : ""},
       {TicketField::restoration_token, game_config_->Current().restoration_token},
       {TicketField::platform, PlatformNames::current_platform}});
  dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::support_ticket_creation,
                        .blur_background = true,
                        .fade_background = true});
}

void SupportTicketCreationUIHandler::Describe(Fields<SupportTicketCreationUIHandler>& fields) {
  using View = SupportTicketCreationUIHandler;
  fields("issueTypeDropdown", &View::issue_type_dropdown_)("createTicketButton", &View::create_ticket_button_);
}

// Whoever opens it again has another request.
void SupportTicketCreationUIHandler::OnEnable() {
  // The dropdown is reset before the change handler is attached, so the reset itself makes no
  // click sound. For the same reason Select(0) has to be called by hand. The subscription lasts
  // only while the component is enabled; otherwise each reopening would add another handler.
  issue_type_dropdown_->SetIndex(0);
  Select(0);
  const auto change = [this](int index) {
    logger_->InfoFormat("dropdown value changed: {0}", index);
    audio_->TriggerEvent("ui_button_click");
    Select(index);
  };
  issue_type_dropdown_->Changed().Subscribe(change).AddTo(EnablePeriod());
}

void SupportTicketCreationUIHandler::OnStart() {
  // Attached once for the whole lifetime, unlike the dropdown's handler, which comes and goes with
  // each opening.
  create_ticket_button_->Clicked().Subscribe([this] { CreateTicket(); }).AddTo(Lifetime());
}

void SupportTicketCreationUIHandler::Select(int index) {
  // The dropdown's entries must stand in the order of the enum: index 2 is Payment. Index 0 is
  // Undefined, for which the button is disabled, so that no request goes out without a type.
  selected_issue_type_ = static_cast<SupportIssueType>(index);
  create_ticket_button_->SetInteractable(selected_issue_type_ != SupportIssueType::Undefined);
}

void SupportTicketCreationUIHandler::CreateTicket() {
  logger_->Info("Create Ticket Button clicked.");
  // One tag serves twice, as the value of the hidden field and as the argument for the new
  // request: Bug gives "bug" for both.
  const std::string tag = LowerCased(NameOf(selected_issue_type_));
  help_desk_->AddHiddenField(TicketField::issue_type, tag);
  help_desk_->ShowNewRequest(tag);
}

}  // namespace OrvikGames::Tamsic
