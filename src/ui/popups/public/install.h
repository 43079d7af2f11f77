#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// The dialog service, the host of the contents, and the back key.
void InstallPopups(Installation& game);

}  // namespace OrvikGames::Tamsic
