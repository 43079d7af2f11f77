/*
 * Declares the function that takes an installation to register the clans.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallClans(Installation& game);

}  // namespace OrvikGames::Tamsic
