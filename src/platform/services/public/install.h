#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// What every device has.
void InstallPlatformServices(Installation& game);

// One of these comes with it. A phone needs the libraries of its services, which are IAttributionLibrary,
// IConsentPlatform, IGamesSignIn, IHelpDesk and IRewardedVideoNetwork.
void InstallServicesOnPhone(Installation& game);
void InstallServicesOnDesktop(Installation& game);

}  // namespace OrvikGames::Tamsic
