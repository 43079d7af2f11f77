/*
 * Offers the one call that registers the training cages with the game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallTraining(Installation& game);

}  // namespace OrvikGames::Tamsic
