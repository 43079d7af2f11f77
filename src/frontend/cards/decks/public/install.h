/*
 * Lets the installer of the cards register the decks without their headers.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallDecks(Installation& game);

}  // namespace OrvikGames::Tamsic
