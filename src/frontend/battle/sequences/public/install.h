/*
 * Declares the one function that takes the game's Installation by reference.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallBattleSequences(Installation& game);

}  // namespace OrvikGames::Tamsic
