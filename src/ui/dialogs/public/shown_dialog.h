#pragma once

#include <stdexcept>

#include "engine/routines/routine.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

// The player has not seen the dialog, so that what it tells is still to be told.
class DialogNotShownError : public std::runtime_error {
 public:
  explicit DialogNotShownError(const std::string& content)
      : std::runtime_error("The dialog '" + content + "' could not be shown.") {}
};

// Shows a dialog, and ends when the player has closed it. A routine that is stopped takes its dialog along.
Routine ShowUntilClosed(IDialogService& dialogs, ShowDialogParameters parameters);

}  // namespace OrvikGames::Tamsic
