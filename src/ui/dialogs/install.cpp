/*
 * Registers the component types of the dialogs with the game, and binds the services to the
 * interfaces through which other code asks for them.
 */
#include "ui/dialogs/install.h"

#include "engine/scene/installation.h"

#include "back_button_service.h"
#include "blur_screen.h"
#include "dialog_buttons.h"
#include "dialog_service.h"
#include "frontend_service.h"
#include "fullscreen_overlay_dialog.h"
#include "ui_content_anim.h"

namespace OrvikGames::Tamsic {

void InstallDialogs(Installation& game) {
  game.Components<BackButtonHandler, BackButtonProvider, BlurScreen, FullscreenOverlayDialog>();
  game.Components<HideDialog, ShowDialog, UiContentAnim, UiContentHost, UiContentRoot>();
  game.Single(&OnNewObject<DialogService>).As<IDialogService>();
  game.Single<BackButtonService>().As<IBackButtonService>();
  game.Single<FrontendService>().As<IFrontendService>();
  // Unlike the single services above, each request gets a screenshot object of its own.
  game.PerRequest<BlurScreenshot>().As<IBlurScreenshot>();
}

}  // namespace OrvikGames::Tamsic
