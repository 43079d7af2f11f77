/*
 * Declares the call that adds the event rules to an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallEventRules(Installation& game);

}  // namespace OrvikGames::Tamsic
