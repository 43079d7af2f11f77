/*
 * Lets a caller register clan battles without including their classes.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallClanBattles(Installation& game);

}  // namespace OrvikGames::Tamsic
