#pragma once

#include "ui/popups/confirmation_models.h"

namespace OrvikGames::Tamsic {

class IDialogService;

// Asks the player to confirm something, also above another such question. Yields once that is done; if he declines, the
// stream just ends.
Observable<Unit> AskWhetherSure(IDialogService& dialogs, ConfirmCancelModel question);

}  // namespace OrvikGames::Tamsic
