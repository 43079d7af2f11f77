#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// Scenes for those who make the content; the program's option "scene" opens them.
void InstallToolScenes(Installation& game);

}  // namespace OrvikGames::Tamsic
