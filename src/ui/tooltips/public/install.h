/*
 * Declares the call that adds the tooltips to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallTooltips(Installation& game);

}  // namespace OrvikGames::Tamsic
