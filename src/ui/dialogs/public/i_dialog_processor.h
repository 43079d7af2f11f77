#pragma once

#include <cstddef>

#include "engine/routines/routine_runner.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

// What lies between the dialogs and the screen beneath.
struct DialogBackground {
  bool image = false, fade = false;
  // How many of the dialogs blur what is beneath them.
  std::size_t blurs = 0;

  bool HidesScreen() const { return image || blurs > 0; }
};

// Shows the dialogs of a scene, one at a time. The dialog service says which, and waits for the routines.
class IDialogProcessor {
 public:
  virtual ~IDialogProcessor() = default;

  virtual bool CanProcess(const IDialog& dialog) = 0;

  virtual RoutineHandle ShowDialog(Shared<IDialog> dialog, DialogBackground background, bool instant) = 0;
  // Whatever the background does not name goes too.
  virtual RoutineHandle HideDialog(DialogBackground background) = 0;
  virtual void HideDialogInstant(DialogBackground background) = 0;
  // Takes a new picture of what the player sees by the end of this frame.
  virtual RoutineHandle BlurBackground() = 0;
  // The dialog is no longer seen.
  virtual void EndHideDialog(const Shared<IDialog>& dialog) = 0;
  // It will not come back.
  virtual void FinishDialog(const Shared<IDialog>& dialog) = 0;

  virtual bool CanBlockFriendlyPvPInput() const = 0;
  virtual void ShowFriendlyPvPInputBlocker() = 0;
  virtual void HideFriendlyPvPInputBlocker() = 0;
};

}  // namespace OrvikGames::Tamsic
