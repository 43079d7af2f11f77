#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Scenes;

// The first thing that runs. It brings up "Entry", and takes its own scene away once the game has begun.
class SplashRunner final : public Component {
 public:
  void Initialise(Scenes& scenes) { scenes_ = &scenes; }

 private:
  void OnStart() override;
  Routine Run();

  Scenes* scenes_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
