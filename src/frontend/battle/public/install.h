/*
 * Declares the function that installs the battle screen into an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallBattleScreen(Installation& game);

}  // namespace OrvikGames::Tamsic
