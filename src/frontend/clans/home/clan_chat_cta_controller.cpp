/*
 * While enabled, combines the state of the menu with the screen in sight and tells the chat
 * service at each change whether the chat is in view.
 */
#include "clan_chat_cta_controller.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"

namespace OrvikGames::Tamsic {

void ClanChatCTAController::OnEnable() {
  const auto is_read = [](bool is_at_rest, const Shared<const MainScreenDefinition>& screen) {
    // Neither a page that is merely passed while the menu moves nor a missing screen counts.
    return is_at_rest && screen && screen->scene_name == MenuSceneName::guild_screen;
  };
  attention_.SubscribeTo(CombineLatest(menu_->IsAtRest(), ScreenInSight(*screens_, *tabs_), is_read) | Distinct(),
                         [this](bool is_in_view) { chat_->SetInView(is_in_view); });
}

void ClanChatCTAController::OnDisable() {
  // Cleared first, so that no late value can report the chat as in view after the false below.
  attention_.Clear();
  chat_->SetInView(false);
}

}  // namespace OrvikGames::Tamsic
