/*
 * Declares the one call that adds the cosmetics to a game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallCosmetics(Installation& game);

}  // namespace OrvikGames::Tamsic
