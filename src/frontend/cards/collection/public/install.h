/*
 * Declares the one call that registers the card collection's parts.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallCollection(Installation& game);

}  // namespace OrvikGames::Tamsic
