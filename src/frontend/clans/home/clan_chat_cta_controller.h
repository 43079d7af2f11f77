#pragma once

#include "engine/lifetime/subscription.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IClanChatService;
class IFrontendController;
class IScrollSnapper;
class ITabProvider;

// On the chat of the clans' page: what it shows counts as read while the menu rests on that page.
class ClanChatCTAController final : public Component {
 private:
  void OnEnable() override;
  void OnDisable() override;

  Need<IClanChatService> chat_{this};
  Need<IFrontendController> menu_{this};
  Need<IScrollSnapper> screens_{this};
  Need<ITabProvider> tabs_{this};
  SubscriptionSlot attention_;
};

}  // namespace OrvikGames::Tamsic
