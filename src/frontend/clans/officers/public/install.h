/*
 * Declares the call that registers the clan officers' service and dialogs.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallClanOfficers(Installation& game);

}  // namespace OrvikGames::Tamsic
