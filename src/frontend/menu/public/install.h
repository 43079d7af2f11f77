#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallMenu(Installation& game);

}  // namespace OrvikGames::Tamsic
