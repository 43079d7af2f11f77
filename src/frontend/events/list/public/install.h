/*
 * Declares InstallEventList, which takes the Installation by reference, so a forward declaration
 * is enough.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallEventList(Installation& game);

}  // namespace OrvikGames::Tamsic
