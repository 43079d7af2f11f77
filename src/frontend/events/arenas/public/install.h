/*
 * Declares the function that adds the arena screens to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallArenas(Installation& game);

}  // namespace OrvikGames::Tamsic
