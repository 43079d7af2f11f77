#include "deep_links.h"

#include <algorithm>

#include "engine/device/link_opener.h"
#include "engine/net/http.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/scene_names.h"
#include "frontend/menu/i_battle_screen_service.h"
#include "frontend/menu/i_tab_provider.h"
#include "frontend/menu/main_screen_definition.h"
#include "frontend/social/i_customisation_service.h"
#include "frontend/social/i_profile_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// Null for what is no screen of the menu.
const char* SceneOf(TargetScreen target) {
  switch (target) {
    case TargetScreen::Shop:
      return MenuSceneName::shop_screen;
    case TargetScreen::Collection:
      return MenuSceneName::collection_screen;
    case TargetScreen::Battle:
    case TargetScreen::Casual:
    case TargetScreen::Ranked:
    case TargetScreen::Tamsic:
    case TargetScreen::Training:
      return MenuSceneName::battle_screen;
    case TargetScreen::Campaign:
      return MenuSceneName::campaign_screen;
    case TargetScreen::Clan:
      return MenuSceneName::guild_screen;
    default:
      return nullptr;
  }
}

std::optional<BattleMode> BattleModeOf(TargetScreen target) {
  switch (target) {
    case TargetScreen::Casual:
      return BattleMode::Casual;
    case TargetScreen::Ranked:
      return BattleMode::Ranked;
    case TargetScreen::Tamsic:
      return BattleMode::Tamsic;
    case TargetScreen::Training:
      return BattleMode::Training;
    default:
      return std::nullopt;
  }
}

}  // namespace

void Describe(EnumNames<TargetScreen>& names) {
  using enum TargetScreen;
  names(Customisation, "Customisation")(Profile, "Profile")(Shop, "Shop")(Collection, "Collection")(Battle, "Battle");
  names(Casual, "Casual")(Ranked, "Ranked")(Tamsic, "Tamsic")(Training, "Training")(Campaign, "Campaign");
  names(Clan, "Clan")(None, "None");
}

Shared<const MainScreenDefinition> FindOpenScreen(const std::vector<TabDefinition>& tabs, std::string_view scene_name) {
  const auto is_meant = [&](const TabDefinition& tab) {
    return tab.is_interactable && tab.definition && tab.definition->scene_name == scene_name;
  };
  const auto found = std::ranges::find_if(tabs, is_meant);
  return found == tabs.end() ? nullptr : found->definition;
}

void DeepLinks::Follow(const InAppMessageContentButton& button) {
  switch (button.action) {
    case InAppMessageContentButtonAction::OpenLink:
      return OpenPage(button.target);
    case InAppMessageContentButtonAction::OpenScreen:
      return OpenScreen(ParseOrDefault(button.target, TargetScreen::None), button.target_id);
    case InAppMessageContentButtonAction::None:
      return;
  }
}

void DeepLinks::OpenPage(const std::string& address) const {
  if (IsWebAddress(address)) links_->Open(address);
}

void DeepLinks::OpenScreen(TargetScreen target, const std::string& target_id) {
  if (target == TargetScreen::Customisation) {
    customisations_->ShowEditCustomisationScreen().Subscribe().AddTo(subscriptions_);
  } else if (target == TargetScreen::Profile) {
    profiles_->ShowPlayerProfile(repository_->PlayerID()).Subscribe().AddTo(subscriptions_);
  } else if (const char* const scene = SceneOf(target)) {
    OpenTab(scene, target_id);
  }
  const std::optional<BattleMode> mode = BattleModeOf(target);
  if (mode && battle_screen_) battle_screen_->ScrollToBattleMode(*mode, /*instant=*/false);
}

void DeepLinks::OpenTab(std::string_view scene_name, const std::string& target_id) const {
  const auto tabs = PresentValue(tabs_->TabDefinitions());
  const auto screen = tabs ? FindOpenScreen(*tabs, scene_name) : nullptr;
  if (!screen) return;
  Shared<const ScrollTargetDefinition> place = screen->scroll_target_definition;
  if (!target_id.empty()) {
    place = screen->scroll_target_mapping ? screen->scroll_target_mapping->GetScrollTargetForId(target_id) : nullptr;
  }
  tabs_->ActivateTabAndSetContentScrollPosition(screen.get(), place.get(), 0, std::nullopt, /*immediate=*/false);
}

}  // namespace OrvikGames::Tamsic
