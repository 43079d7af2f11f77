/*
 * Leads from the end of a battle back to the menu. ShowVisualisation asks for fresh data, lets the
 * warlord speak, shows the result if there is one, and then loads the menu's scene. ShowResult
 * builds the model for the screen, and the model's delegate sets dismiss_view_, the flag for which
 * the routine waits. FindScoring adds the victory point scoring when the battle belonged to a
 * known event.
 */
#include "frontend/battle/sequences/battle_end_view_model.h"

#include <algorithm>

#include "api/records/live_events.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_live_event_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "ui/dialogs/i_dialog_service.h"

#include "battle_end_sequence_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// The menu fetches a profile that has not come by then.
constexpr Duration patience_with_profile = 5s;

// The deck may carry the name of the event itself or of one stage of its exploration. An event "a"
// with the stages "b" and "c" matches these three names, while one without an exploration matches
// just its own.
bool HasBattlesOf(const LiveEvent& event, const std::string& deck_name) {
  if (event.id == deck_name) return true;
  return event.exploration && std::ranges::find(event.exploration->stages, deck_name, &ExplorationStage::id) !=
                                  event.exploration->stages.end();
}

}  // namespace

void BattleEndViewModel::Describe(Fields<BattleEndViewModel>& fields) {
  fields("battleEndSequenceViewModel", &BattleEndViewModel::battle_end_sequence_view_model_);
}

// The parameters are taken by value because the routine is suspended several times, and references
// to a caller's objects might not last that long.
Routine BattleEndViewModel::ShowVisualisation(Shared<const BattleEndState> battle_end, BattleModel battle_model,
                                              Terms terms) {
  const Observable<Unit> refreshed = repository_->RefreshPlayerProfile();
  // Nothing here waits for the leaderboards. The empty error handler keeps a failed refresh from
  // disturbing the end of the battle.
  live_events_->RefreshLeaderboards().Subscribe([] {}, [](const std::exception_ptr&) {}).AddTo(Lifetime());
  dialogs_->HideAllDialogs(DialogResult::Abort);

  // There is no check, so battle_state must be set, even when there is no battle_end to show.
  const BattleState& state = *battle_model.battle_state;
  co_await warlord_speech_.Show(battle_model.battle_state, terms.enemy_team_index, terms.skip_warlord_outro);

  const Ref<BattleEndSequenceViewModel> screen = battle_end_sequence_view_model_;
  if (battle_end && screen) {
    ShowResult(*battle_end, state, terms);
    co_await Until([this] { return dismiss_view_; });
  }
  // Handed to the runner and not awaited, so that loading and the wait for the profile overlap.
  routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::frontend, /*loading_screen=*/false));
  scene_loader_->ShowLoadingScreen(MainSceneNames::frontend);
  const Observable<Unit> ready = Merge(refreshed, Timer(patience_with_profile));
  co_await ready;
  screen->Object().SetActive(false);
}

void BattleEndViewModel::ShowResult(const BattleEndState& battle_end, const BattleState& state, const Terms& terms) {
  // Must come before SetModel: a finish reported while the model is being set would otherwise be
  // wiped out, and the routine would wait forever. It also clears what an earlier battle left.
  dismiss_view_ = false;
  battle_end_sequence_view_model_->Object().SetActive(true);
  const auto model =
      std::make_shared<BattleEndSequenceModel>(battle_end, state.character_data ? *state.character_data : Characters(),
                                               terms.player_team_index, terms.enemy_team_index);
  model->show_skulls = terms.show_skulls;
  // A missing context and an unset card_death both count as no.
  model->show_defeated_cards = state.battle_context && state.battle_context->card_death.value_or(false);
  model->hide_trophies = terms.hide_trophies;
  model->on_end_sequence_finished += [this] { dismiss_view_ = true; };
  const std::optional<ClientScoring> scoring = FindScoring();
  model->has_victory_point_info_popup = scoring.has_value();
  // The scoring is captured by value, so a later click shows what was found now, even if the
  // events have changed since.
  model->on_victory_point_info_clicked += [this, scoring] { live_events_->ShowVictoryPointInfoScreen(scoring); };
  battle_end_sequence_view_model_->SetModel(model);
}

// Of what is known now, since events that are still to come must not hold up the result.
std::optional<ClientScoring> BattleEndViewModel::FindScoring() const {
  const auto options = PresentValue(game_state_->BattleSceneStartOptions()).value_or(nullptr);
  const auto events = PresentValue(repository_->LiveEvents()).value_or(nullptr);
  // Missing options, missing events and any mode but the campaign all give no scoring, and the
  // popup is then reported as absent.
  if (!options || !events || options->game_mode != GameMode::Campaign) return {};
  for (const auto& [id, event] : events->live_events) {
    if (HasBattlesOf(event, options->deck_name)) {
      // The first matching event decides. Later ones are not tried, whatever this returns.
      return live_events_->GetVictoryPointScores(events->victory_points, event);
    }
  }
  return {};
}

}  // namespace OrvikGames::Tamsic
