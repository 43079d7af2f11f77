/*
 * Declares the one call through which profiles are installed into the game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallProfiles(Installation& game);

}  // namespace OrvikGames::Tamsic
