/*
 * Declares the function that registers the home screen's parts.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallHome(Installation& game);

}  // namespace OrvikGames::Tamsic
