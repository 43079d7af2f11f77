/*
 * Declares the single entry point that registers the navigation's component types.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallNavigation(Installation& game);

}  // namespace OrvikGames::Tamsic
