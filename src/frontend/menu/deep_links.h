#pragma once

#include <string>
#include <string_view>

#include "api/records/in_app_messages.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IBattleScreenService;
class ICustomisationService;
class IProfileService;
class ITabProvider;
class LinkOpener;

// Where a message can lead within the game.
enum class TargetScreen {
  Customisation,
  Profile,
  Shop,
  Collection,
  Battle,
  Casual,
  Ranked,
  Tamsic,
  Training,
  Campaign,
  Clan,
  None,
};

void Describe(EnumNames<TargetScreen>& names);

// Follows the links of messages. What they say comes from outside, and one that leads nowhere does nothing.
class DeepLinks final : public HasNeeds {
 public:
  void Follow(const InAppMessageContentButton& button);
  // The id names a place on the screen; without one it is that to which the screen's tab leads.
  void OpenScreen(TargetScreen target, const std::string& target_id);

 private:
  void OpenPage(const std::string& address) const;
  void OpenTab(std::string_view scene_name, const std::string& target_id) const;

  Need<GameStateRepository> repository_{this};
  Need<ICustomisationService> customisations_{this};
  Need<IProfileService> profiles_{this};
  Need<ITabProvider> tabs_{this};
  Need<const LinkOpener> links_{this};
  Need<IBattleScreenService> battle_screen_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
