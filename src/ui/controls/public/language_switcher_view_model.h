#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class DropDown;
class IDevice;
class IGameConfig;
class ILocalisationHelper;
struct LocalisationOptions;

// Lets the player choose the language of the game in a drop-down, or that of the device.
class LanguageSwitcherViewModel final : public Component {
 public:
  static void Describe(Fields<LanguageSwitcherViewModel>& fields);

 private:
  void OnStart() override;
  void Choose(int index);

  Need<IGameConfig> game_config_{this};
  Need<ILocalisationHelper> localisation_helper_{this};
  Need<const LocalisationOptions> localisation_options_{this};
  Need<const IDevice> device_{this};
  Ref<DropDown> language_dropdown_;
};

}  // namespace OrvikGames::Tamsic
