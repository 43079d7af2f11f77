/*
 * Declares the one call that installs the store into a game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallStore(Installation& game);

}  // namespace OrvikGames::Tamsic
