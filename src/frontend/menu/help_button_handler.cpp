/*
 * Shows the support centre dialog at each click of the Button on its own object; without a Button
 * there it does nothing. The subscription ends with the component.
 */
#include "help_button_handler.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

void HelpButtonHandler::OnStart() {
  Button* const button = Object().GetComponent<Button>();
  if (!button) return;
  button->Clicked()
      .Subscribe([this] { dialog_service_->ShowDialog({.content_scene_name = ContentSceneNames::support_center}); })
      .AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
