/*
 * Turns a message's button into an opened web page or a move within the menu. Follow picks the
 * kind of action, and OpenScreen either shows a screen through its own service or looks the target
 * up in a table of scenes. OpenTab then finds that scene among the tabs on offer and asks the tab
 * provider to go there. Bad names, unlisted targets and closed screens end quietly along the way.
 */
#include "deep_links.h"

#include <algorithm>

#include "engine/device/link_opener.h"
#include "engine/net/http.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/contracts/i_profile_service.h"
#include "frontend/menu/i_battle_screen_service.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

struct Destination {
  TargetScreen target;
  const char* scene;
  std::optional<BattleMode> mode = {};
};

// Several targets may share a scene and differ only in the battle mode. Customisation, Profile and
// None have no row, which is how OpenScreen knows that there is no tab to open.
constexpr Destination destinations[] = {
    {TargetScreen::Shop, MenuSceneName::shop_screen},
    {TargetScreen::Collection, MenuSceneName::collection_screen},
    {TargetScreen::Battle, MenuSceneName::battle_screen},
    {TargetScreen::Casual, MenuSceneName::battle_screen, BattleMode::Casual},
    {TargetScreen::Ranked, MenuSceneName::battle_screen, BattleMode::Ranked},
    {TargetScreen::Tamsic, MenuSceneName::battle_screen, BattleMode::Tamsic},
    {TargetScreen::Training, MenuSceneName::battle_screen, BattleMode::Training},
    {TargetScreen::Campaign, MenuSceneName::campaign_screen},
    {TargetScreen::Clan, MenuSceneName::guild_screen},
};

}  // namespace

void Describe(EnumNames<TargetScreen>& names) {
  using enum TargetScreen;
  names(Customisation, "Customisation")(Profile, "Profile")(Shop, "Shop")(Collection, "Collection")(Battle, "Battle");
  names(Casual, "Casual")(Ranked, "Ranked")(Tamsic, "Tamsic")(Training, "Training")(Campaign, "Campaign");
  names(Clan, "Clan")(None, "None");
}

void DeepLinks::Follow(const InAppMessageContentButton& button) {
  switch (button.action) {
    case InAppMessageContentButtonAction::OpenLink:
      return OpenPage(button.target);
    case InAppMessageContentButtonAction::OpenScreen:
      // Text that names no target becomes None, and None has no row in the table, so the button
      // does nothing.
      return OpenScreen(ParseOrDefault(button.target, TargetScreen::None), button.target_id);
    case InAppMessageContentButtonAction::None:
      return;
  }
}

void DeepLinks::OpenPage(const std::string& address) const {
  // Anything but a web address is dropped, since the text comes from a message.
  if (IsWebAddress(address)) links_->Open(address);
}

void DeepLinks::OpenScreen(TargetScreen target, const std::string& target_id) {
  if (target == TargetScreen::Customisation) {
    customisations_->ShowEditCustomisationScreen().Subscribe().AddTo(subscriptions_);
  } else if (target == TargetScreen::Profile) {
    profiles_->ShowPlayerProfile(repository_->PlayerID()).Subscribe().AddTo(subscriptions_);
  }
  const Destination* const found = std::ranges::find(destinations, target, &Destination::target);
  if (found == std::end(destinations)) return;
  OpenTab(found->scene, target_id);
  // The mode is scrolled to after the tab is asked for, and even when OpenTab found no open
  // screen.
  if (found->mode) battle_screen_->ScrollToBattleMode(*found->mode, /*instant=*/false);
}

void DeepLinks::OpenTab(std::string_view scene_name, const std::string& target_id) const {
  // Before the menu has published its tabs there is no list, and the link is dropped, not kept for
  // later.
  const auto tabs = PresentValue(tabs_->TabDefinitions());
  const auto screen = tabs ? FindOpenScreen(*tabs, scene_name) : nullptr;
  if (!screen) return;
  Shared<const ScrollTargetDefinition> place = screen->scroll_target_definition;
  if (!target_id.empty()) {
    IdToScrollTargetMapping places;
    // Works on a copy, because looking up an unknown id adds an entry and the screen's own mapping
    // is const.
    if (screen->scroll_target_mapping) places = *screen->scroll_target_mapping;
    place = places.GetOrAddScrollTargetForId(target_id);
  }
  // The place may be null, in which case only the tab changes.
  tabs_->ActivateTabAndSetContentScrollPosition(screen.get(), place.get(), 0, std::nullopt, /*immediate=*/false);
}

}  // namespace OrvikGames::Tamsic
