/*
 * Declares the one call through which InstallSocial registers the inboxes.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallInboxes(Installation& game);

}  // namespace OrvikGames::Tamsic
