#pragma once

#include "engine/reactive/sources.h"
#include "ui/popups/confirmation_models.h"

namespace OrvikGames::Tamsic {

class IDialog;
class IDialogService;

// Asks the player to confirm something, also above another such question. Yields once that is done; if he declines, the
// stream just ends, as it does when the question is withdrawn.
Observable<Unit> AskWhetherSure(IDialogService& dialogs, ConfirmCancelModel question,
                                const Observable<Unit>& withdrawn = Never<Unit>());
// The same for a dialog of any kind; null for one that was not opened.
Observable<Unit> Confirmation(const Shared<IDialog>& dialog);

}  // namespace OrvikGames::Tamsic
