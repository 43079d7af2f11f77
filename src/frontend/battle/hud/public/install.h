#pragma once

namespace OrvikGames::Tamsic {

class Bindings;
class Installation;

void InstallBattleHud(Installation& game);
// What only the scene of a battle has.
void InstallBattleHudPools(Bindings& bindings);

}  // namespace OrvikGames::Tamsic
