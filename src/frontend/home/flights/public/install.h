/*
 * Declares the one entry point that installs the reward flights.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallFlights(Installation& game);

}  // namespace OrvikGames::Tamsic
