/*
 * Joins four signs of activity into one flag, true only while all four are false. CombineLatest
 * gives nothing until each source has given a value, so a silent source holds back the answer.
 */
#include "menu_at_rest.h"

#include "engine/reactive/reactive.h"
#include "frontend/menu/i_frontend_controller.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

Observable<bool> IsMenuAtRest(const IDialogService& dialogs, const IFrontendController& menu,
                              const IScrollSnapper& snapper) {
  const auto none = [](bool a, bool b, bool c, bool d) { return !a && !b && !c && !d; };
  return CombineLatest(dialogs.DialogVisible(), menu.IsScrolling(), snapper.IsSnapping(), snapper.IsDragging(), none) |
         Distinct();
}

}  // namespace OrvikGames::Tamsic
