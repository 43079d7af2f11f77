/*
 * Declares the function that registers the objectives with the game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallObjectives(Installation& game);

}  // namespace OrvikGames::Tamsic
