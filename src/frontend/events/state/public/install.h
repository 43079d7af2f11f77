/*
 * Declares the function that brings the event state into an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallEventState(Installation& game);

}  // namespace OrvikGames::Tamsic
