/*
 * Builds the model of the battle selection screen from the selected battle and carries out what
 * the player does there. Each change of the selection yields a new model with its own callbacks.
 * These mostly go back to the selection, which in turn brings the next model, so a model is not
 * updated in place. Claiming a prize also involves the backend, and is undone in the selection if
 * the request fails.
 */
#include "battle_selection.h"

#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "ui/dialogs/dialog_content_root.h"

#include "cage_prizes.h"
#include "training_models.h"
#include "training_popups.h"
#include "training_selection.h"

namespace OrvikGames::Tamsic {

void BattleSelection::ShowScreen() {
  dialogs_->ShowDialog(ScreenOf(ContentSceneNames::battle_selection_screen, CreateBattleSelectionModel()));
}

Observable<Shared<BattleSelectionModel>> BattleSelection::CreateBattleSelectionModel() {
  return selection_->GetSelectedBattle() | Map([this](const SelectedBattle& selected) {
           // Without a cage, or with a cage that has no battles, the screen gets an empty model.
           // ModelOf() relies on this check, since it reads the battle without asking whether
           // there is one.
           const bool is_there = selected.cage && selected.cage->NumBattles() > 0;
           return is_there ? ModelOf(selected) : std::make_shared<BattleSelectionModel>();
         });
}

// Needs a cage and an index within its battles; at() throws otherwise. The index counts from 0,
// the number shown from 1. A prize stays claimable in the model after it has been claimed, so
// prize_claimed has to be read beside it.
Shared<BattleSelectionModel> BattleSelection::ModelOf(const SelectedBattle& selected) {
  const auto& [cage, index] = selected;
  const TrainingCageBattle& battle = cage->cage->battles.at(index);
  const auto model =
      std::make_shared<BattleSelectionModel>(BattleSelectionModel{.faction_title = cage->cage->title,
                                                                  .faction = cage->cage->faction,
                                                                  .battle_asset_id = battle.asset_id,
                                                                  .battle_description = battle.description,
                                                                  .battle_number = index + 1,
                                                                  .reward = PrizeFor(*rewards_, *cage, index),
                                                                  .xp_reward = battle.xp_reward,
                                                                  .prize_claimable = cage->IsWon(index),
                                                                  .prize_claimed = cage->IsPrizeClaimed(index),
                                                                  .can_enter = cage->IsAvailable(index),
                                                                  .suggested_rank = battle.suggested_rank});
  for (int i = 0; i < cage->NumBattles(); ++i) model->battle_pips.push_back(PipOf(selected, i));
  SetCallbacks(*model, selected);
  return model;
}

// Takes both the selection and an index, because a pip describes any battle of the cage and must
// know whether it is the selected one.
Shared<BattlePipModel> BattleSelection::PipOf(const SelectedBattle& selected, int index) const {
  const CageStanding& cage = *selected.cage;
  return std::make_shared<BattlePipModel>(
      BattlePipModel{.battle_available = cage.IsAvailable(index),
                     .battle_complete = cage.IsWon(index),
                     .battle_selected = index == selected.index,
                     .pending_prize = cage.IsPrizePending(index),
                     .on_battle_pip_clicked = [=, this] { selection_->SelectBattle(index); }});
}

// The callbacks copy the selection, since the reference may be gone when they are called. They act
// on the battle their model shows, even if another has been selected since.
void BattleSelection::SetCallbacks(BattleSelectionModel& model, const SelectedBattle& selected) {
  model.on_faction_popup = [=, this] { popups_->ShowFaction(*selected.cage, "battle_selection"); };
  model.on_next_battle = [=, this](bool is_next) {
    const int count = selected.cage->NumBattles();
    // Goes round at both ends. Stepping back adds count - 1 instead of taking 1 away, as % would
    // give a negative result for -1. With 5 battles, back from 0 is 4 % 5 = 4, and on from 4 is 5
    // % 5 = 0.
    selection_->SelectBattle((selected.index + (is_next ? 1 : count - 1)) % count);
  };
  model.on_battle_popup = [=, this] { popups_->ShowBriefing(*selected.cage, selected.index); };
  model.on_war_clicked = [=, this] {
    const auto& [cage, index] = selected;
    decks_->ShowDeckSummary({.training_battle = {{cage->id, index, cage->cage->battles.at(index).decks}}});
  };
  model.on_reward_claimed = [=, this] { Claim(selected); };
}

// The prize counts as taken from the press on, unless that fails. The player goes on when it is his.
void BattleSelection::Claim(const SelectedBattle& selected) {
  // Only a battle that is won and whose prize is unclaimed goes further. This is judged by the
  // copied standing, not by a newer one.
  if (!selected.cage->IsPrizePending(selected.index)) return;
  selection_->SelectBattle(selected.index);
  // Runs inside Defer, so the prize is marked as taken when the request is started, not when the
  // chain is put together.
  const auto claim = [=, this] {
    selection_->TakePrize({selected.cage->id, selected.index});
    return api_->TrainingCages().ClaimPrize(selected.cage->id, selected.index);
  };
  // Comes only after a successful claim. The selection moves on first, then the chain waits for
  // the profile.
  const auto go_on = [=, this](Unit) {
    selection_->LeaveBattle(*selected.cage, selected.index);
    return requests_->AwaitProfile();
  };
  // DoOnError stands before FlatMap, so only a failed claim gives the prize back. If waiting for
  // the profile fails, the prize stays taken. The loading counter wraps the whole chain and so
  // covers both steps.
  requests_->Send(Defer(claim) | DoOnError([this](const auto&) { selection_->ReturnPrize(); }) | FlatMap(go_on) |
                  UseLoadingCounter(*loading_));
}

}  // namespace OrvikGames::Tamsic
