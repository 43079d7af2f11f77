/*
 * Gives two lessons as dialogs and reports their progress as tutorial stages. Each lesson first
 * checks in the config whether it is due, then hands its own switch, scene and pair of stage names
 * to Explain, which reports the first stage at once and the second when the dialog has its result.
 */
#include "upgrade_tutorial.h"

#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/scene_names.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

// Which lessons are due.
struct FTUEConfiguration {
  bool game_goals_popup = false, traits_unlock_popup = false;

  static void Describe(Fields<FTUEConfiguration>& fields) {
    fields("gameGoalsPopup", &FTUEConfiguration::game_goals_popup);
    fields("traitsUnlockPopup", &FTUEConfiguration::traits_unlock_popup);
  }
};

// Which are given at all.
struct FTUEPopupConfiguration {
  bool meta_loop = false, traits_unlock = false;

  static void Describe(Fields<FTUEPopupConfiguration>& fields) {
    fields("metaLoop", &FTUEPopupConfiguration::meta_loop)("traitsUnlock", &FTUEPopupConfiguration::traits_unlock);
  }
};

template <class Section>
Section Read(IConfigService& config, const char* path) {
  // A section that is absent yields a default one, whose flags are all false: no lesson is due, or
  // its popup is off.
  return PresentValue(config.GetConfig<Section>(path)).value_or(Section());
}

}  // namespace

void UpgradeTutorial::ExplainTraits() {
  if (!Read<FTUEConfiguration>(*config_service_, "/frontend").traits_unlock_popup) return;
  Explain(Read<FTUEPopupConfiguration>(*config_service_, "/ftueConfig/popupsEnabled").traits_unlock,
          ContentSceneNames::tutorial_traits, "TraitsUnlocked", "TraitsUnlockedOkButton");
}

void UpgradeTutorial::ExplainGoals() {
  if (!Read<FTUEConfiguration>(*config_service_, "/frontend").game_goals_popup) return;
  Explain(Read<FTUEPopupConfiguration>(*config_service_, "/ftueConfig/popupsEnabled").meta_loop,
          ContentSceneNames::ftue_game_goals, "GoalsPopup", "GameGoalsOkButton");
}

void UpgradeTutorial::Explain(bool is_enabled, const char* content_scene_name, const char* stage,
                              const char* confirmed_stage) {
  // Reported before the dialog appears, so the stage does not depend on an answer. If traits are
  // due but their popup is off, TraitsUnlocked and TraitsUnlockedOkButton are both reported as
  // skipped.
  ftue_service_->CompleteFtueStage(stage, /*stage_skipped=*/!is_enabled);
  if (!is_enabled) return ftue_service_->CompleteFtueStage(confirmed_stage, /*stage_skipped=*/true);
  const Shared<IDialog> dialog = dialog_service_->ShowDialog(
      {.content_scene_name = content_scene_name, .blur_background = true, .fade_background = true});
  if (!dialog) return;
  // Whatever the result, the lesson counts as confirmed. The stage name is kept as a bare pointer,
  // so it must outlive the dialog, as a string literal does.
  const auto confirm = [this, confirmed_stage](DialogResult) {
    ftue_service_->CompleteFtueStage(confirmed_stage, /*stage_skipped=*/false);
  };
  dialog->Result().Subscribe(confirm).AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
