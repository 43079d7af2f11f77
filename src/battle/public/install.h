#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// The link to a battle, and the way back into one.
void InstallBattle(Installation& game);

}  // namespace OrvikGames::Tamsic
