/*
 * Declares the call that adds the clan settings to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallClanSettings(Installation& game);

}  // namespace OrvikGames::Tamsic
