#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Button;
class Engine;
class Scenes;
class Text;

// The first thing that runs. It brings up "Entry", and takes its own scene away once the game has begun. Where that
// fails there are no services yet that could tell the player, so it does that itself.
class SplashRunner final : public Component {
 public:
  static void Describe(Fields<SplashRunner>& fields);

 private:
  void OnStart() override;
  Routine Run();
  void ShowProblem(const std::exception& problem);

  Need<Engine> engine_{this};
  Need<Scenes> scenes_{this};
  Ref<SceneObject> problem_;
  Ref<Text> cause_text_;
  Ref<Button> retry_button_;
};

}  // namespace OrvikGames::Tamsic
