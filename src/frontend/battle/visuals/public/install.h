#pragma once

namespace OrvikGames::Tamsic {

class Bindings;
class Installation;

void InstallBattleVisuals(Installation& game);
// What only the scene of a battle has.
void InstallBattleVisualPools(Bindings& bindings);

}  // namespace OrvikGames::Tamsic
