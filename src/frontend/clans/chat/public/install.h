/*
 * Declares the call that registers the clan chat with an installation.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallClanChat(Installation& game);

}  // namespace OrvikGames::Tamsic
