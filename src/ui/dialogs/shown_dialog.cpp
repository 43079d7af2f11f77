/*
 * Lets a routine wait for a dialog as for a plain call, and tells one that was closed from one
 * that never came up.
 */
#include "ui/dialogs/shown_dialog.h"

#include <memory>

#include "engine/routines/streams.h"

namespace OrvikGames::Tamsic {

Routine ShowUntilClosed(IDialogService& dialogs, ShowDialogParameters parameters) {
  const auto was_shown = std::make_shared<bool>(false);
  parameters.configure = [was_shown](SceneObject&) { *was_shown = true; };
  const std::string content = parameters.content_scene_name;
  const Shared<IDialog> dialog = dialogs.ShowDialog(std::move(parameters));
  if (!dialog) throw DialogNotShownError(content);

  // Runs on every way out; after a normal closing it changes nothing, since only the first Close
  // counts.
  const Subscription closing([dialog] { dialog->Close(DialogResult::Abort, /*skip_animation=*/true); });
  co_await dialog->Result();
  if (!*was_shown) throw DialogNotShownError(content);
}

}  // namespace OrvikGames::Tamsic
