/*
 * Declares the single function that puts the devtools into a game's installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallDevtools(Installation& game);

}  // namespace OrvikGames::Tamsic
