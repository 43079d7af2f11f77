#pragma once

#include "ui/popups/confirmation_models.h"

namespace OrvikGames::Tamsic {

class IDialog;
class IDialogService;

// Asks the player to confirm something, also above another such question. Yields once that is done; if he declines, the
// stream just ends.
Observable<Unit> AskWhetherSure(IDialogService& dialogs, ConfirmCancelModel question);
// The same for a dialog of any kind; null for one that was not opened.
Observable<Unit> Confirmation(const Shared<IDialog>& dialog);

}  // namespace OrvikGames::Tamsic
