/*
 * Declares the function that registers the clan page with an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallClanPage(Installation& game);

}  // namespace OrvikGames::Tamsic
