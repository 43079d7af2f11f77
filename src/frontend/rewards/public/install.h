/*
 * Offers the one function that installs the reward views, without exposing their types.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallRewards(Installation& game);

}  // namespace OrvikGames::Tamsic
