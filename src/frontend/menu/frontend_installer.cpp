/*
 * Hands the menu's controller, scroll snapper, shop screen and clan chat keyboard to the
 * container. Describe ties four Ref fields to their names, and InstallBindings then binds what
 * those Refs point to, so the Refs must be set before it runs.
 */
#include "frontend_installer.h"

#include "engine/container/bindings.h"
#include "engine/scene/links.h"
#include "frontend/store/shop/shop_views.h"
#include "ui/keyboard/keyboard_input.h"

#include "frontend_controller.h"
#include "scroll_snapper.h"

namespace OrvikGames::Tamsic {

void FrontendInstaller::Describe(Fields<FrontendInstaller>& fields) {
  fields("frontendController", &FrontendInstaller::frontend_controller_);
  fields("scrollSnapper", &FrontendInstaller::scroll_snapper_);
  fields("shopScreen", &FrontendInstaller::shop_screen_);
  fields("clanChatKeyboard", &FrontendInstaller::clan_chat_keyboard_);
}

void FrontendInstaller::InstallBindings(Bindings& bindings) {
  // One object answers to all three interfaces, so whoever asks for any of them shares its state.
  bindings.Instance(frontend_controller_.Get()).As<IFrontendController, IContentScroller, ITabProvider>();
  bindings.Instance(scroll_snapper_.Get()).As<IScrollSnapper, ScrollSnapper>();
  bindings.Instance(shop_screen_.Get());
  bindings.Instance(clan_chat_keyboard_.Get()).As<IKeyboardInput>().WithId("ClanChat");
}

}  // namespace OrvikGames::Tamsic
