/*
 * Declares the call that adds the season screens to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallSeasons(Installation& game);

}  // namespace OrvikGames::Tamsic
