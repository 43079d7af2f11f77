#pragma once

#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class ButtonToggle;
class GameStateRepository;
class IConfigService;
class IGameConfig;

// The page of settings: what is switched on and off, and the ways on that not everybody has.
class SettingsViewModel final : public Component {
 public:
  static void Describe(Fields<SettingsViewModel>& fields);

 private:
  void OnEnable() override;
  void OnStart() override;
  void FollowSwitches();
  void ShowOptions();

  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_service_{this};
  Need<IGameConfig> game_config_{this};

  Ref<ButtonToggle> music_toggle_, sfx_toggle_, network_status_toggle_;
  Ref<Button> redeem_button_;
};

}  // namespace OrvikGames::Tamsic
