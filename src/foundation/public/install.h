#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// The log, the configuration, files, requests, texts, views, scenes and sounds.
void InstallFoundation(Installation& game);

}  // namespace OrvikGames::Tamsic
