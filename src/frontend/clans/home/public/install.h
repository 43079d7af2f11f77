/*
 * Offers the one call that registers the clans' home page.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallClanHome(Installation& game);

}  // namespace OrvikGames::Tamsic
