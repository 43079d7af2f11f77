/*
 * Declares the installer that InstallUi calls for the keyboard components.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallKeyboard(Installation& game);

}  // namespace OrvikGames::Tamsic
