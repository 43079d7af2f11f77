/*
 * Opens the two reading dialogs and reports each opening to the backend. The texts are copied from
 * the cage into a model that does not change while the dialog is open. The reports are kept in
 * reports_, so they do not depend on the dialog and run until Dispose.
 */
#include "training_popups.h"

#include "api/send_report.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"

#include "cage_standings.h"
#include "training_models.h"

namespace OrvikGames::Tamsic {

void TrainingPopups::ShowFaction(const CageStanding& cage, const char* location) {
  const auto model =
      std::make_shared<AboutThisFactionModel>(AboutThisFactionModel{cage.cage->description_long, cage.cage->faction});
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::about_this_faction, Return(model)));
  SendReport(*api_, "view_lore_training", {{"training_cage_id", cage.id}, {"location", location}}).AddTo(reports_);
}

// The battle must be an index into the cage's battles, counted from 0. It is looked up before the
// dialog is shown and the report is sent.
void TrainingPopups::ShowBriefing(const CageStanding& cage, int battle) {
  const auto model = std::make_shared<BattleBriefingModel>();
  for (const auto& [type, value] : cage.cage->battles.at(battle).battle_description_long) {
    model->battle_briefing_widgets.push_back(
        std::make_shared<BattleBriefingWidgetModel>(BattleBriefingWidgetModel{type, value}));
  }
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::battle_briefing, Return(model)));
  SendReport(*api_, "battle_briefing_opened", {{"training_cage_id", cage.id}, {"training_battle_index", battle}})
      .AddTo(reports_);
}

}  // namespace OrvikGames::Tamsic
