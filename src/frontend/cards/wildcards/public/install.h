/*
 * Declares the function that adds the wildcard components to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallWildcards(Installation& game);

}  // namespace OrvikGames::Tamsic
