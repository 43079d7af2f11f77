/*
 * Declares the function that adds events to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallEvents(Installation& game);

}  // namespace OrvikGames::Tamsic
