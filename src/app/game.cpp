#include "app/game.h"

#include "engine/scene/component_type.h"

#include "welcome_view.h"

namespace OrvikGames::Tamsic {

GameDefinition TamsicGame() {
  return {.title = "Tamsic",
          .app = {.version = "0.1.0", .package_id = "games.orvik.tamsic"},
          .first_scene = "Welcome",
          .add_components = [](ComponentTypes& types) { types.Add<SampleCardView, WelcomeView>(); }};
}

}  // namespace OrvikGames::Tamsic
