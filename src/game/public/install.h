#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// What is known of the player, and where the game stands.
void InstallGame(Installation& game);

}  // namespace OrvikGames::Tamsic
