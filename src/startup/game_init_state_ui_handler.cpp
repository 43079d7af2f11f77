/*
 * Fills the two texts of the start screen. PreActivation sets up two subscriptions, one to the
 * steps of the initialisation and one to the server's details, and each new value then rewrites
 * its text until the component's lifetime ends.
 */
#include "game_init_state_ui_handler.h"

#include "api/records/backend_settings.h"
#include "engine/device/device.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "game/state/game_state_repository.h"
#include "startup/i_game_initialiser.h"

namespace OrvikGames::Tamsic {

void GameInitStateUiHandler::Describe(Fields<GameInitStateUiHandler>& fields) {
  fields("statusText", &GameInitStateUiHandler::status_text_)("versionText", &GameInitStateUiHandler::version_text_);
}

Routine GameInitStateUiHandler::PreActivation() {
  ShowStatus();
  ShowVersions();
  // Both calls above only subscribe, so there is nothing to wait for.
  return {};
}

void GameInitStateUiHandler::ShowStatus() {
  const auto show = [this](const GameInitialisationState& state) {
    // A step without a text leaves the last one standing.
    if (!state.step_string_id.empty()) status_text_->SetLocalisedText(state.step_string_id);
  };
  initialiser_->InitialisationContext().Subscribe(show).AddTo(Lifetime());
}

void GameInitStateUiHandler::ShowVersions() {
  const auto set = [this](const LocalisedValues& values) { version_text_->SetLocalisedText("SPLASH_VERSION", values); };
  // At once, since it matters most when no server answers.
  set({{"GameVersion", device_->Facts().app.version}});
  // Takes a copy of set, since this callback runs after the local one is gone.
  const auto show = [set](const Shared<const ServerInfo>& server) {
    set({{"ServerVersion", server->version}, {"Cluster", server->cluster}});
  };
  repository_->ServerInfo().Subscribe(show).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
