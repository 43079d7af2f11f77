/*
 * Declares the call that registers the battle pass with an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallBattlepass(Installation& game);

}  // namespace OrvikGames::Tamsic
