#pragma once

#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

class Sprite;

// The signs of the services by which players sign in, and how often the game asks for that by itself.
struct PlatformOptions final : DataAsset<PlatformOptions> {
  Shared<const Sprite> default_platform_icon, game_center_icon, gpgs_icon, apple_sign_in_icon, steam_sign_in_icon,
      microsoft_sign_in_icon;
  int login_attempt_limit = 0;

  static void Describe(Fields<PlatformOptions>& fields);
};

}  // namespace OrvikGames::Tamsic
