/*
 * Declares the one call that installs the card viewer.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallCardViewer(Installation& game);

}  // namespace OrvikGames::Tamsic
