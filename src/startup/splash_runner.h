#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Scenes;

// The first thing that runs. It brings up "Entry", and takes its own scene away once the game has begun.
class SplashRunner final : public Component {
 private:
  void OnStart() override;
  Routine Run();

  Need<Scenes> scenes_{this};
};

}  // namespace OrvikGames::Tamsic
