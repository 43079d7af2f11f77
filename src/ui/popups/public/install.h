#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// Dialogs that many features share: to tell something, or to have it confirmed.
void InstallPopups(Installation& game);

}  // namespace OrvikGames::Tamsic
