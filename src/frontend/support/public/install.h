/*
 * Declares the single entry point through which the support components are installed.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallSupport(Installation& game);

}  // namespace OrvikGames::Tamsic
