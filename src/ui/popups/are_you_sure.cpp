/*
 * Opens the question as a dialog and turns the dialog's result into a stream: Ok becomes one
 * value, any other result is filtered out. The dialog opens during the call, not when somebody
 * subscribes.
 */
#include "ui/popups/are_you_sure.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

Observable<Unit> AskWhetherSure(IDialogService& dialogs, ConfirmCancelModel question,
                                const Observable<Unit>& withdrawn) {
  const auto model = std::make_shared<ConfirmCancelModel>(std::move(question));
  const Shared<IDialog> dialog = dialogs.ShowDialog({.content_scene_name = ContentSceneNames::are_you_sure_screen,
                                                     .focus = ShowsModel(model),
                                                     .blur_background = true,
                                                     .fade_background = true,
                                                     .allow_duplicates_in_stack = true});
  // Abort does not pass the filter in Confirmation, so a withdrawn question yields nothing.
  const auto withdraw = [dialog] {
    if (dialog) dialog->Close(DialogResult::Abort);
  };
  // Using ties the subscription to the withdrawal to that of the answer, so it ends once the
  // answer is in.
  return Confirmation(dialog) | Using([=] { return withdrawn.Subscribe(withdraw); });
}

Observable<Unit> Confirmation(const Shared<IDialog>& dialog) {
  const auto is_ok = [](DialogResult result) { return result == DialogResult::Ok; };
  return dialog ? dialog->Result() | Filter(is_ok) | ToUnit() : Empty<Unit>();
}

}  // namespace OrvikGames::Tamsic
