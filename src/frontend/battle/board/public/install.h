#pragma once

namespace OrvikGames::Tamsic {

class Bindings;
class Installation;

void InstallBattleBoard(Installation& game);
// What only the scene of a battle has.
void InstallBattleBoardTemplates(Bindings& bindings);

}  // namespace OrvikGames::Tamsic
