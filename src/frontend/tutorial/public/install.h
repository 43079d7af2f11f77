/*
 * Declares the function that adds the tutorial to a game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallTutorial(Installation& game);

}  // namespace OrvikGames::Tamsic
