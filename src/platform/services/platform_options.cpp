/*
 * Ties the keys of the table to the members of PlatformOptions. The keys must be spelled as in
 * tables/platforms, which InstallPlatformServices names as the source of these options.
 */
#include "platform/platform_options.h"

#include "engine/draw/texture.h"

namespace OrvikGames::Tamsic {

void PlatformOptions::Describe(Fields<PlatformOptions>& fields) {
  using Self = PlatformOptions;
  fields("defaultPlatformIcon", &Self::default_platform_icon)("gameCenterIcon", &Self::game_center_icon);
  fields("gpgsIcon", &Self::gpgs_icon)("appleSignInIcon", &Self::apple_sign_in_icon);
  fields("steamSignInIcon", &Self::steam_sign_in_icon)("microsoftSignInIcon", &Self::microsoft_sign_in_icon);
  fields("loginAttemptLimit", &Self::login_attempt_limit);
}

}  // namespace OrvikGames::Tamsic
