#include "app/game.h"

#include "assets/downloaded_assets.h"
#include "foundation/audio/audio_trigger.h"
#include "foundation/audio/mixer_audio_service.h"
#include "foundation/scenes/loading_screen_view_model.h"
#include "foundation/views/state_animation.h"
#include "foundation/views/view_model_binding.h"
#include "platform/accounts/cancel_delete_account_view_model.h"
#include "startup/flow/game_init_state_ui_handler.h"
#include "startup/flow/game_initialisation_manager.h"
#include "startup/flow/game_runner.h"
#include "startup/flow/splash_runner.h"
#include "startup/types/scene_names.h"
#include "ui/controls/localised_countdown.h"
#include "ui/errors/error_view_model.h"
#include "ui/texts/localised_text.h"
#include "ui/texts/localize_params.h"

#include "entry_installer.h"
#include "stand_in_battle.h"
#include "stand_in_scenes.h"

namespace OrvikGames::Tamsic {
namespace {

// All that the files in content/ can name, beside the engine's own.
void AddComponents(ComponentTypes& types) {
  types.Add<AudioTrigger, LoadingScreenViewModel, MixerAudioService, SceneInitManager, StateAnimation>();
  types.Add<ViewModelBinding>();
  types.Add<EntryInstaller, GameInitialisationManager, GameInitStateUiHandler, GameRunner, SplashRunner>();
  types.Add<DownloadedMaterialTexture, DownloadedSprite, DownloadedTexture>();
  types.Add<LocalisedCountdown, LocalisedText, LocalizeParams>();
  types.Add<ErrorViewModel, GameRestartButtonHandler, GameUpdateButtonHandler>();
  types.Add<CancelDeleteAccountViewModel>();
  types.Add<BareBattle, BareMenu, BareTabBar, BareTopBar>();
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
