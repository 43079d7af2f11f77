/*
 * Declares the function that adds event prizes to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallEventPrizes(Installation& game);

}  // namespace OrvikGames::Tamsic
