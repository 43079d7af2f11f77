#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// What screens put into their widgets.
void InstallControls(Installation& game);

}  // namespace OrvikGames::Tamsic
