#include "app/game.h"

#include "foundation/audio/audio_trigger.h"
#include "foundation/audio/mixer_audio_service.h"
#include "foundation/scenes/loading_screen_view_model.h"
#include "foundation/views/state_animation.h"
#include "foundation/views/view_model_binding.h"
#include "startup/flow/game_runner.h"
#include "startup/flow/splash_runner.h"
#include "startup/types/scene_names.h"

#include "entry_installer.h"
#include "stand_in_scenes.h"

namespace OrvikGames::Tamsic {
namespace {

// All that the files in content/ can name, beside the engine's own.
void AddComponents(ComponentTypes& types) {
  types.Add<AudioTrigger, LoadingScreenViewModel, MixerAudioService, SceneInitManager, StateAnimation>();
  types.Add<ViewModelBinding>();
  types.Add<EntryInstaller, GameRunner, SplashRunner>();
  types.Add<BareBattle, BareMenu, BarePlayerLine, BareStartUp>();
}

}  // namespace

GameDefinition TamsicGame(GameOptions options) {
  return {.title = "Tamsic",
          .app = {.version = "0.1.0", .package_id = "games.orvik.tamsic"},
          .first_scene = MainSceneNames::splash,
          .add_components = &AddComponents,
          .add_bindings = [options = std::move(options)](Bindings& bindings) { bindings.Instance(options); }};
}

}  // namespace OrvikGames::Tamsic
