#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// The client of the backend, with all its groups of endpoints.
void InstallApi(Installation& game);

}  // namespace OrvikGames::Tamsic
