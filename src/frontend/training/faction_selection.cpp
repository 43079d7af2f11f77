/*
 * Builds the model of the faction selection screen from the selected cage, anew at each change of
 * it. Its callbacks step to a neighbouring faction, open the faction popup, or choose a battle and
 * pass the player on to the battle selection screen.
 */
#include "faction_selection.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"

#include "battle_selection.h"
#include "cage_prizes.h"
#include "training_models.h"
#include "training_popups.h"
#include "training_selection.h"

namespace OrvikGames::Tamsic {

void FactionSelection::ShowScreen() {
  dialogs_->ShowDialog(ScreenOf(ContentSceneNames::faction_selection_screen, CreateFactionSelectionModel()));
}

Observable<Shared<FactionSelectionModel>> FactionSelection::CreateFactionSelectionModel() const {
  return selection_->GetSelectedCage() | Map([this](const Shared<const CageStanding>& cage) {
           // While no cage is selected, the screen gets an empty model without callbacks set here.
           return cage ? ModelOf(cage) : std::make_shared<FactionSelectionModel>();
         });
}

Shared<FactionSelectionModel> FactionSelection::ModelOf(const Shared<const CageStanding>& cage) const {
  const TrainingCage& facts = *cage->cage;
  // The reward shown is that of the last battle: index 4 of 5. Without battles the index is -1,
  // and there is no reward.
  const auto model = std::make_shared<FactionSelectionModel>(
      FactionSelectionModel{.asset_id = facts.asset_id,
                            .faction_description = facts.description,
                            .faction_title = facts.title,
                            .battles_completed = cage->NumWon(),
                            .total_battles = cage->NumBattles(),
                            .reward = PrizeFor(*rewards_, *cage, cage->NumBattles() - 1),
                            .faction = facts.faction});
  // The callbacks hold their own share of the cage, so it lives as long as the model does.
  model->on_faction_popup = [=, this] { popups_->ShowFaction(*cage, "faction_selection"); };
  model->on_next_faction = [=, this](bool is_next) { selection_->SelectFactionBeside(cage->cage->faction, is_next); };
  model->on_faction_selected = [=, this] {
    // The battle is selected before the screen opens, so that it starts where the player goes on.
    selection_->SelectBattle(cage->NextBattle());
    battles_->ShowScreen();
  };
  return model;
}

}  // namespace OrvikGames::Tamsic
