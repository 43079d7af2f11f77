#include "help_button_handler.h"

#include "engine/content/assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

void HelpButtonHandler::OnStart() {
  Button* const button = Object().GetComponent<Button>();
  if (!button) return;
  const std::string content = ContentSceneNames::support_center;
  if (!assets_->FindFile("dialogs/" + content, Template::endings)) return button->SetInteractable(false);
  button->Clicked()
      .Subscribe([this, content] { dialog_service_->ShowDialog({.content_scene_name = content}); })
      .AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
