/*
 * Declares the entry point that adds the startup to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallStartup(Installation& game);

}  // namespace OrvikGames::Tamsic
