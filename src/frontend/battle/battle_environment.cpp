#include "battle_environment.h"

namespace OrvikGames::Tamsic {

void BattleEnvironment::Describe(Fields<BattleEnvironment>&) {}

Routine BattleEnvironment::InitialiseEnvironment(std::string, Faction) {
  co_return;
}

void BattleEnvironment::DestroyEnvironment() {}

}  // namespace OrvikGames::Tamsic
