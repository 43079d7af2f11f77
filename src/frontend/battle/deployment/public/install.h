#pragma once

namespace OrvikGames::Tamsic {

class Bindings;
class Installation;

void InstallDeployment(Installation& game);
// What only the scene of a battle has.
void InstallDeploymentServices(Bindings& bindings);

}  // namespace OrvikGames::Tamsic
