/*
 * Declares the call that adds the plates to an Installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallPlates(Installation& game);

}  // namespace OrvikGames::Tamsic
