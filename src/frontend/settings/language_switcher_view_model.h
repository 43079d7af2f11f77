#pragma once

#include <string>
#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class DropDown;
class IDevice;
class IGameConfig;
class IGameLogger;
class ILocalisationHelper;
struct LocalisationOptions;

// Lets the player choose the language of the game in a drop-down, or that of the device. The repository then fetches
// anew what the backend has written.
class LanguageSwitcherViewModel final : public Component {
 public:
  static void Describe(Fields<LanguageSwitcherViewModel>& fields);

 private:
  void OnEnable() override;
  void ShowLanguages();
  void Choose(int index);

  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
  Need<ILocalisationHelper> localisation_helper_{this};
  Need<const LocalisationOptions> localisation_options_{this};
  Need<const IDevice> device_{this};
  Ref<DropDown> language_dropdown_;
  std::vector<std::string> keys_;  // of the options, since some languages are hidden
};

}  // namespace OrvikGames::Tamsic
