/*
 * Declares InstallLists(), for which a forward-declared Installation is enough.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallLists(Installation& game);

}  // namespace OrvikGames::Tamsic
