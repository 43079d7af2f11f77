#include "ui/popups/are_you_sure.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

Observable<Unit> AskWhetherSure(IDialogService& dialogs, ConfirmCancelModel question,
                                const Observable<Unit>& withdrawn) {
  const auto model = std::make_shared<ConfirmCancelModel>(std::move(question));
  return Confirmation(dialogs.ShowDialog({.content_scene_name = ContentSceneNames::are_you_sure_screen,
                                          .focus = ShowsModel(model),
                                          .blur_background = true,
                                          .fade_background = true,
                                          .allow_duplicates_in_stack = true}),
                      withdrawn);
}

Observable<Unit> Confirmation(const Shared<IDialog>& dialog, const Observable<Unit>& withdrawn) {
  const auto is_ok = [](DialogResult result) { return result == DialogResult::Ok; };
  const auto watch = [=] { return withdrawn.Subscribe([dialog] { dialog->Close(DialogResult::Abort); }); };
  return dialog ? dialog->Result() | Using(watch) | Filter(is_ok) | ToUnit() : Empty<Unit>();
}

}  // namespace OrvikGames::Tamsic
