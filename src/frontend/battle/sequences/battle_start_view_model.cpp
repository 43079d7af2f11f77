/*
 * Opens a battle: the versus sequence first, then the removal of the loading screen, then the
 * warlord's speech. ShowStates keeps that order and leaves out both shows if the player or the
 * cards are unknown. ShowVersusSequence subscribes to a model and waits on a shared Progress,
 * which the subscription and the model's delegate write, with the game clock as a limit.
 */
#include "frontend/battle/sequences/battle_start_view_model.h"

#include "api/records/card_data.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_profile_service.h"
#include "game/state/game_state_repository.h"

#include "versus_sequence_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// The battle goes on without a model that has not come by then, and from a sequence that hangs.
constexpr Duration patience_with_model = 3s, longest_sequence = 12s;

// Of the sequence. The models may outlive whoever waits for it.
struct Progress {
  bool has_begun = false, is_over = false;
};

}  // namespace

void BattleStartViewModel::Describe(Fields<BattleStartViewModel>& fields) {
  fields("versusSequenceViewModel", &BattleStartViewModel::versus_sequence_view_model_);
}

Routine BattleStartViewModel::ShowStates(Shared<const BattleState> battle_state, int enemy_team_index,
                                         bool skip_warlord_intro, bool hide_trophies) {
  // Asked once and kept. If the data arrived in between, a second question could bring the speech
  // without the sequence before it.
  const bool has_intro = KnowsPlayerAndCards();
  versus_sequence_view_model_->SetHideTrophies(hide_trophies);
  if (has_intro) co_await ShowVersusSequence(battle_state);
  scene_loader_->HideLoadingScreen(MainSceneNames::battle);
  if (has_intro) co_await warlord_speech_.Show(battle_state, enemy_team_index, skip_warlord_intro);
}

bool BattleStartViewModel::KnowsPlayerAndCards() const {
  // Looks at what is present now and does not wait. Card data without a single character counts as
  // unknown.
  const auto cards = PresentValue(repository_->CardData());
  return PresentValue(repository_->PlayerProfile()) && cards && !(*cards)->characters.empty();
}

Routine BattleStartViewModel::ShowVersusSequence(Shared<const BattleState> battle_state) {
  const Ref<VersusSequenceViewModel> view = versus_sequence_view_model_;
  view->Object().SetActive(true);
  const Subscription hide([view] { view->Object().SetActive(false); });  // also if this is stopped

  const auto progress = std::make_shared<Progress>();
  const auto show = [view, progress](const Shared<VersusSequenceModel>& model) {
    // The flag and the listener come before SetModel, so that even a sequence that ends at once is
    // noticed.
    progress->has_begun = true;
    model->on_versus_sequence_finished += [progress] { progress->is_over = true; };
    view->SetModel(model);
  };
  // What has begun plays on without news.
  const auto end = [progress] { progress->is_over |= !progress->has_begun; };
  // Declared after hide and therefore destroyed before it, so no model reaches a view that has
  // just been hidden.
  const Subscription models = profiles_->CreateVersusSequenceModel(battle_state)
                                  .Subscribe(
                                      show, [end](const std::exception_ptr&) { end(); }, end);
  const Duration begin = clock_->Time(ClockKind::Game);
  co_await Until([&, this] {
    // Both limits count from begin. A model that comes after 2 seconds raises the limit from 3 to
    // 12, which leaves it 10.
    const Duration limit = progress->has_begun ? longest_sequence : patience_with_model;
    return progress->is_over || !view->IsActiveAndEnabled() || clock_->Time(ClockKind::Game) - begin > limit;
  });
}

}  // namespace OrvikGames::Tamsic
