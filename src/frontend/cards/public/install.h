/*
 * The one entry through which the card screens are registered with the game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallCards(Installation& game);

}  // namespace OrvikGames::Tamsic
