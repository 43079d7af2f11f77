/*
 * Declares the function that installs the shop into an Installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallShop(Installation& game);

}  // namespace OrvikGames::Tamsic
