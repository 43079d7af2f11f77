/*
 * Declares the call that adds the community screen to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallCommunity(Installation& game);

}  // namespace OrvikGames::Tamsic
