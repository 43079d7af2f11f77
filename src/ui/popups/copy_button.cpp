/*
 * Puts the button's text on the clipboard when it is pressed, then opens a dialog that says so.
 * The text is read at the press, so SetText may be called before or after OnStart.
 */
#include "ui/popups/copy_button.h"

#include "engine/controls/button.h"
#include "engine/device/clipboard.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

void CopyButton::Declare(ComponentRules& rules) {
  // OnStart takes the Button from the same object.
  rules.Needs<Button>();
}

void CopyButton::OnStart() {
  const auto copy = [this] {
    clipboard_->SetText(text_);
    dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::copied_to_clipboard_confirmation,
                          .blur_background = true,
                          .fade_background = true});
  };
  Ref(Object().GetComponent<Button>())->Clicked().Subscribe(copy).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
