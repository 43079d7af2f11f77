/*
 * Shows awards one dialog at a time, in the order in which they were asked for. Each Reveal puts a
 * Turn at the back of a queue and waits until that is the first one still alive. Then it builds
 * the model, opens the dialog and keeps its turn until the dialog has closed. The queue holds weak
 * pointers only, so a routine that returns early or is stopped gives up its place without further
 * steps.
 */
#include "award_reveals.h"

#include "api/records/card_data.h"
#include "api/records/player_events.h"
#include "api/records/player_profile.h"
#include "engine/localisation/text_tables.h"
#include "engine/routines/routines.h"
#include "foundation/config/i_config_service.h"
#include "foundation/config/switches.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/types/scene_names.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"
#include "ui/dialogs/dialog_content_root.h"

#include "gacha_rewards_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// "/frontend", as the tutorial has it.
struct WildcardTutorial {
  using ComparedByValue = void;

  bool seen_first_wildcard = false;

  static void Describe(Fields<WildcardTutorial>& fields) {
    fields("seenFirstWildcard", &WildcardTutorial::seen_first_wildcard);
  }
};

}  // namespace

// Takes the award by value, so that the routine owns a share of it through all the waiting.
Routine AwardReveals::Reveal(Shared<const AwardItemsEvent> award) {
  logger_->Info("GachaService.ShowAwardItems - Award events received.");
  const auto turn = std::make_shared<Turn>();
  turns_.push_back(turn);
  // A bare pointer is enough for the condition, as the routine itself keeps the Turn alive
  // meanwhile.
  co_await Until([this, turn = turn.get()] { return IsFirst(turn); });

  const Shared<const CardData> cards = co_await repository_->CardData();
  const Shared<GachaRewardsModel> model = MakeModel(*award, *cards);
  if (model->gacha_reward_models.empty()) co_return;
  // Taken only once there is something to show, so an empty award leaves the pressed pack alone.
  model->pack = pressed_pack_->Take();
  const Shared<IDialog> dialog = dialogs_->ShowDialog(DialogFor(model));
  if (!dialog) co_return;
  // If this is stopped, the next one finds the screen free.
  const Subscription closing([dialog] { dialog->Close(DialogResult::Abort, /*skip_animation=*/true); });
  co_await dialog->Result();
}

// Drops ended turns from the front before it compares. The caller's own turn is alive and in the
// queue, so the loop stops there at the latest and the queue never runs empty. With A ended and B
// and C waiting, B gets true and C false.
bool AwardReveals::IsFirst(const Turn* turn) {
  while (turns_.front().expired()) turns_.pop_front();
  return turns_.front().lock().get() == turn;
}

Shared<GachaRewardsModel> AwardReveals::MakeModel(const AwardItemsEvent& award, const CardData& cards) const {
  const auto profile = PresentValue(repository_->LatestPlayerProfile());
  // Looks at what is known now and does not wait: a switch or profile that has not come yet counts
  // as no sleeve.
  const bool has_sleeve = PresentValue(IsSwitchedOn(*config_, "/customisation/cardSleevesEnabled")).value_or(false) &&
                          profile && (*profile)->customisation;
  const std::string card_back = has_sleeve ? (*profile)->customisation->card_sleeve : "";
  const auto tutorial = PresentValue(config_->GetConfig<WildcardTutorial>("/frontend"));
  // A configuration that has not come counts as not seen, so the stage is completed then as well.
  if (!award.awarded_wildcards.empty() && !(tutorial && tutorial->seen_first_wildcard)) {
    ftue_->CompleteFtueStage("FirstWildcardReceived", /*stage_skipped=*/false);
  }
  return GachaRewardsModel::Create(award, cards, card_back, *wildcards_, texts_->CurrentLanguageCode());
}

ShowDialogParameters AwardReveals::DialogFor(Shared<GachaRewardsModel> model) const {
  // Stops both timers, whichever of the two led here.
  const auto stop_timers = [this](SceneObject&) {
    metrics_->StopTimer(Metric::GachaOpen);
    metrics_->StopTimer(Metric::PurchaseItem);
  };
  const auto finish = [](SceneObject& content) {
    // Looks among hidden objects too, since the view may be inactive by the time the dialog is
    // finished.
    if (auto* const view = content.FindBelow<GachaRewardsViewModel>(Hidden::Include)) view->Finished();
  };
  return {.content_scene_name = ContentSceneNames::gacha_content,
          // Not each time that it comes to the top: whoever returns from a card goes on where he was.
          .configure = ShowsModel(std::move(model)),
          .focus = stop_timers,
          .finished = finish,
          .show_background_image = true,
          // The last one may still be closing.
          .allow_duplicates_in_queue = true,
          .allow_duplicates_in_stack = true};
}

}  // namespace OrvikGames::Tamsic
