#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ITabProvider;
class ShopScreenViewModel;
struct MainScreenDefinition;
struct ScrollTargetDefinition;

// Makes the button beside it lead to a place on a screen of the menu.
class TabActivator final : public Component {
 public:
  static void Describe(Fields<TabActivator>& fields);

 private:
  void OnStart() override;
  void ActivateTabUsingActivationInfo();
  void ActivateTab();

  Need<GameStateRepository> game_state_repository_{this};
  OptionalNeed<ITabProvider> tab_provider_{this};
  OptionalNeed<ShopScreenViewModel> shop_screen_view_model_{this};
  Shared<const MainScreenDefinition> tab_definition_;
  // Where there is no such tab.
  int tab_index_ = 0;
  // Of the shop.
  std::string subtab_id_;
  Shared<const ScrollTargetDefinition> scroll_target_definition_;
  // Where there is no such place.
  float position_to_scroll_to_ = 0;
  bool instant_switch_ = false;
  // That which the button lies in.
  bool close_dialog_ = false;
  // Of the tutorial. Until it is complete, the button cannot be used.
  std::string ftue_stage_required_;
};

}  // namespace OrvikGames::Tamsic
