/*
 * Picks the tutorial popup that is due, shows it and reports its stage as complete. Check and
 * PassOver both go through FindDue, which matches the table with the configuration and leaves out
 * the ids in shown_. Configuration and completed stages are kept up to date by the subscriptions
 * from OnEnable, which must have run before the first Check.
 */
#include "battle_tutorial.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/routines/routines.h"
#include "foundation/config/i_config_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

void BattleTutorialPopups::Entry::Describe(Fields<Entry>& fields) {
  fields("id", &Entry::id)("activationPhase", &Entry::activation_phase)("dialog", &Entry::dialog);
  fields("ftueStage", &Entry::ftue_stage)("warlordActiveEffectIds", &Entry::warlord_active_effect_ids);
}

void BattleTutorialPopups::Switch::Describe(Fields<Switch>& fields) {
  fields("dialog", &Switch::dialog)("key", &Switch::key);
}

void BattleTutorialPopups::Describe(Fields<BattleTutorialPopups>& fields) {
  fields("entries", &BattleTutorialPopups::entries)("switches", &BattleTutorialPopups::switches);
}

void BattleTutorial::Describe(Fields<BattleTutorial>& fields) {
  fields("popups", &BattleTutorial::popups_);
}

void BattleTutorial::OnEnable() {
  config_->Keep("/battle", configuration_).AddTo(EnablePeriod());
  config_->Keep("/ftueConfig", ftue_).AddTo(EnablePeriod());
  const auto take_stages = [this](const Shared<const PlayerProfile>& profile) {
    stages_complete_ = profile->ftue_stages_complete;
  };
  repository_->PlayerProfile().Subscribe(take_stages).AddTo(EnablePeriod());
}

Routine BattleTutorial::Check(std::string phase, Shared<const TeamModel> new_model) {
  const BattleTutorialPopups::Entry* const due = FindDue(phase, new_model.get());
  if (!due) co_return;
  // Noted before the dialog opens, so a second Check during the wait does not find the same entry.
  // It remains noted if there is no dialog or none can be opened.
  shown_.insert(due->id);
  if (due->dialog.empty()) co_return;
  if (IsSwitchedOff(due->dialog)) {
    // A popup that is switched off still completes its stage, marked as skipped, so the stage does
    // not stay open.
    CompleteStage(due->ftue_stage, true);
    co_return;
  }
  const ShowDialogParameters parameters = {
      .content_scene_name = due->dialog, .blur_background = true, .fade_background = true};
  const Shared<IDialog> dialog = dialogs_->ShowDialog(parameters);
  if (!dialog) co_return;
  co_await EndOf(dialog->Result());
  CompleteStage(due->ftue_stage, false);
}

void BattleTutorial::PassOver(const std::string& phase, const TeamModel* new_model) {
  if (const BattleTutorialPopups::Entry* const due = FindDue(phase, new_model)) shown_.insert(due->id);
}

const BattleTutorialPopups::Entry* BattleTutorial::FindDue(const std::string& phase, const TeamModel* team) const {
  if (!popups_) return nullptr;
  const auto effect = team && team->warlord ? team->warlord->active_effect : nullptr;
  const std::string fired = effect && effect->trait ? effect->trait->id : "";
  const auto is_due = [&](const BattleTutorialPopups::Entry& entry) {
    if (shown_.contains(entry.id)) return false;
    // Without a phase, only the id of the single configured popup counts; the entry's own phase
    // and effects are not looked at.
    if (phase.empty()) return entry.id == configuration_.tutorial_popup;
    return entry.activation_phase == phase && std::ranges::count(configuration_.tutorial_popups, entry.id) > 0 &&
           (entry.warlord_active_effect_ids.empty() || std::ranges::count(entry.warlord_active_effect_ids, fired) > 0);
  };
  // The first match in table order wins. If two entries are due in one phase, the second is found
  // by the next Check.
  const auto found = std::ranges::find_if(popups_->entries, is_due);
  return found == popups_->entries.end() ? nullptr : &*found;
}

bool BattleTutorial::IsSwitchedOff(const std::string& dialog) const {
  const auto found = std::ranges::find(popups_->switches, dialog, &BattleTutorialPopups::Switch::dialog);
  // A dialog without a switch is shown. One that has a switch whose key is missing from the
  // configuration counts as switched off.
  return found != popups_->switches.end() && !ftue_.popups_enabled.ValueOr(found->key, false);
}

void BattleTutorial::CompleteStage(const std::string& stage, bool is_skipped) {
  if (stage.empty() || std::ranges::count(stages_complete_, stage) > 0) return;
  // Bound to the lifetime and not to the enable period, so that disabling the component does not
  // drop the request.
  api_->CompleteFtueStage(stage, is_skipped).Subscribe().AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
