/*
 * Declares the one call that installs the packs into a game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallPacks(Installation& game);

}  // namespace OrvikGames::Tamsic
