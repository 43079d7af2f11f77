#pragma once

#include "engine/draw/texture.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

struct PlatformOptions {
  // Of a platform without a sign-in, and of the phone's sign-in for games.
  Shared<const Sprite> default_platform_icon, gpgs_icon;
  // How often the sign-in is offered unasked.
  int login_attempt_limit = 0;

  static void Describe(Fields<PlatformOptions>& fields) {
    fields("defaultPlatformIcon", &PlatformOptions::default_platform_icon)("gpgsIcon", &PlatformOptions::gpgs_icon);
    fields("loginAttemptLimit", &PlatformOptions::login_attempt_limit);
  }
};

}  // namespace OrvikGames::Tamsic
