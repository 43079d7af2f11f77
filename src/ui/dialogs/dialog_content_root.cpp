/*
 * Links a piece of content to the dialogs shown with it, so that an object within can find or
 * close its own.
 */
#include "ui/dialogs/dialog_content_root.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

Shared<IDialog> DialogContentRoot::DialogFor(const SceneObject& source) {
  const DialogContentRoot* const root = source.FindAbove<DialogContentRoot>();
  return root ? root->CurrentDialog() : nullptr;
}

void DialogContentRoot::Close(const SceneObject& source, DialogResult result) {
  if (const Shared<IDialog> dialog = DialogFor(source)) dialog->Close(result);
}

// Searches the whole list, not just its end; a dialog that is not in it is ignored.
void DialogContentRoot::PopDialog(const IDialog& dialog) {
  const auto found = std::ranges::find(dialogs_, &dialog, &Shared<IDialog>::get);
  if (found != dialogs_.end()) dialogs_.erase(found);
}

}  // namespace OrvikGames::Tamsic
