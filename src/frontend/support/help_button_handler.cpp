/*
 * Connects a button to the support centre dialog and lets a config switch show or hide the object
 * it sits on. A click opens the dialog only once the server profile is there, and reports an error
 * otherwise.
 */
#include "help_button_handler.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/switches.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

void HelpButtonHandler::OnStart() {
  Button* const button = Object().GetComponent<Button>();
  // Without a button nothing is set up, and the switch is not followed either.
  if (!button) return;
  button->Clicked().Subscribe([this] { OfferHelp(); }).AddTo(Lifetime());
  IsSwitchedOn(*config_service_, "/frontend/helpButtonEnabled")
      .Subscribe([this](bool is_offered) { Object().SetActive(is_offered); })
      .AddTo(Lifetime());
}

// The support needs to know who is asking.
void HelpButtonHandler::OfferHelp() {
  // Looks at the present state without waiting for a later one. No state yet counts as no flags,
  // which leads to the error.
  const InitFlags present = PresentValue(repository_->InitState()).value_or(InitFlags::None);
  if (!HasAll(present, InitFlags::ServerProfile)) {
    errors_->ReportException(ErrorDisplay{.code = "init_not_complete"});
    return;
  }
  logger_->Info("help button - CLICK");
  dialog_service_->ShowDialog({.content_scene_name = ContentSceneNames::support_center});
}

}  // namespace OrvikGames::Tamsic
