#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// Errors and controls.
void InstallUi(Installation& game);

}  // namespace OrvikGames::Tamsic
