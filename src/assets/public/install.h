#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// Live art.
void InstallAssets(Installation& game);

}  // namespace OrvikGames::Tamsic
