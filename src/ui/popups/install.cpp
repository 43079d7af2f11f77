/*
 * Registers the four popup views as components; CopyButton and RequestButton are not listed, as
 * they are marked AddedByReferences.
 */
#include "ui/popups/install.h"

#include "engine/scene/installation.h"
#include "ui/popups/informational_popup_view_model.h"
#include "ui/popups/message_popup_view_model.h"

#include "confirm_cancel_view_model.h"
#include "confirmation_screen_view_model.h"

namespace OrvikGames::Tamsic {

void InstallPopups(Installation& game) {
  game.Components<ConfirmationScreenViewModel, ConfirmCancelViewModel, InformationalPopupViewModel>();
  game.Components<MessagePopupViewModel>();
}

}  // namespace OrvikGames::Tamsic
