/*
 * Declares the function that registers the settings screens with the game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallSettings(Installation& game);

}  // namespace OrvikGames::Tamsic
