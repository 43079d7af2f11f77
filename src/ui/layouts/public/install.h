/*
 * Declares one installing function; a forward declaration suffices for its reference parameter.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallLayouts(Installation& game);

}  // namespace OrvikGames::Tamsic
