/*
 * Declares the panel over the stored profiles, which live in the game config rather than here. All
 * it keeps itself is the login in progress.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "game/settings/persistent_game_config.h"

namespace OrvikGames::Tamsic {

class DevGui;
class Engine;
class IAccountService;
class IApiProvider;
class IClipboard;
class IErrorService;
class IGameConfig;
class IPlatformLoginService;
class LinkOpener;

// The accounts that are stored on this device. The first one is played from the next start on.
class ProfileCheats final : public IDisposable, public HasNeeds {
 public:
  void RenderGUI(DevGui& gui);

  // The handler of the login captures this, so an answer must not arrive after the panel is gone.
  void Dispose() override { creating_.Dispose(); }

 private:
  void RenderLinks(DevGui& gui);
  void RenderProfile(DevGui& gui, const ProfileConfig& profile);
  // Throws if the profile on the clipboard has no token.
  void Import();
  void CreateProfile();
  void Prefer(const ProfileConfig& profile);
  void Remove(const ProfileConfig& profile);

  Need<IAccountService> accounts_{this};
  Need<IApiProvider> api_{this};
  Need<IClipboard> clipboard_{this};
  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<const LinkOpener> links_{this};
  Need<Engine> engine_{this};

  SubscriptionSlot creating_;
};

}  // namespace OrvikGames::Tamsic
