/*
 * Declares the one call through which the social features are installed.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallSocial(Installation& game);

}  // namespace OrvikGames::Tamsic
