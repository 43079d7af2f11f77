#include "stand_in_scenes.h"

#include "api/i_match_making_api.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "ui/controls/button_toggle.h"

namespace OrvikGames::Tamsic {

void BareBattleScreen::Describe(Fields<BareBattleScreen>& fields) {
  fields("musicToggle", &BareBattleScreen::music_toggle_)("sfxToggle", &BareBattleScreen::sfx_toggle_);
}

void BareBattleScreen::Declare(ComponentRules& rules) {
  rules.Operation("Deploy", &BareBattleScreen::Deploy);
}

void BareBattleScreen::OnStart() {
  Bind(*music_toggle_, game_config_->Current().music_enabled, repository_->MusicEnabled());
  Bind(*sfx_toggle_, game_config_->Current().sfx_enabled, repository_->SfxEnabled());
  Routines().Start(HandProfilesOn());
}

Routine BareBattleScreen::HandProfilesOn() {
  for (;;) {
    co_await repository_->RawPlayerProfile();
    repository_->SetPlayerProfile(repository_->RawPlayerProfile().Pop());
  }
}

void BareBattleScreen::Bind(ButtonToggle& toggle, bool is_on, Subject<bool>& setting) {
  toggle.SetActive(is_on);
  const auto tell = [&setting](bool is_on_now) { setting.OnNext(is_on_now); };
  (toggle.IsActive() | Skip(1)).Subscribe(tell).AddTo(Lifetime());
}

void BareBattleScreen::Deploy() {
  const auto go_back = [this] {
    routine_runner_->StartRoutine(scene_loader_->CancelLoadingScene(MainSceneNames::battle));
  };
  const auto cancel = [this, go_back] {
    search_.Clear();
    go_back();
  };
  const auto start_battle = [this](const FindMatchResponse& match) {
    scene_loader_->ShowLoadingScreen(MainSceneNames::battle);  // too late to cancel
    game_state_->StartBattle(std::make_shared<BattleStartOptions>(DeckType::war, match, GameMode::War, false, false));
  };
  routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::battle, true, cancel));
  const auto give_up = [go_back](const std::exception_ptr& error) {
    go_back();
    std::rethrow_exception(error);
  };
  const auto search = match_making_->FindMatch({.deck_name = DeckType::war}) | Catch(give_up);
  search_.Set((search | UseErrorService(Object())).Subscribe(start_battle));
}

}  // namespace OrvikGames::Tamsic
