/*
 * Declares the call that adds the visual tool to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallVisualTool(Installation& game);

}  // namespace OrvikGames::Tamsic
