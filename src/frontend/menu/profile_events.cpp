/*
 * Takes one event of a profile at a time and turns it into what the player sees: a reveal, a
 * rank-up dialog, an animation in the top bar, or nothing at all. HandleEvent notes the event for
 * error reports, then Show picks the way by the event's concrete type. A DialogNotShownError must
 * reach the caller, which then leaves the event unhandled; an event that ends normally counts as
 * handled, even if nothing was shown.
 */
#include "profile_events.h"

#include <exception>
#include <functional>

#include "api/records/card_data.h"
#include "api/records/player_events.h"
#include "api/records/player_profile.h"
#include "engine/routines/routines.h"
#include "engine/scene/scene_object.h"
#include "engine/text/errors.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/helpers/wrap_error.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/contracts/i_live_event_service.h"
#include "frontend/menu/i_top_bar_service.h"
#include "frontend/rewards/rank_up_view.h"
#include "frontend/store/shop/i_store_service.h"
#include "game/state/game_state_repository.h"
#include "platform/i_rewarded_ad_service.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/shown_dialog.h"

namespace OrvikGames::Tamsic {
namespace {

// Looks among hidden objects too, and does nothing if the content has no RankUpView.
void FinishRankUp(SceneObject& content) {
  if (RankUpView* const view = content.FindBelow<RankUpView>(Hidden::Include)) view->Finished();
}

}  // namespace

// Takes the event by value, so that the coroutine keeps it alive while it waits; Show can then
// borrow it by reference.
Routine ProfileEvents::HandleEvent(Shared<const Event> profile_event, ProfileType profile_type) {
  errors_->AddContextLog("FrontendController::HandleEvent",
                         {{{"type", profile_event->event_type}, {"reason", profile_event->reason}}});
  co_await Show(profile_event, profile_type);
}

// No coroutine itself: it returns the Routine of the first cast that matches. Battle rewards, XP
// and trophies are shown for a Fetched profile only and give an empty Routine for an InitialServer
// one, say; awards and rank-ups are shown for every type.
Routine ProfileEvents::Show(const Shared<const Event>& profile_event, ProfileType profile_type) {
  const bool is_fetched = profile_type == ProfileType::Fetched;
  if (auto award = std::dynamic_pointer_cast<const AwardItemsEvent>(profile_event)) return RevealAward(award);
  if (auto battle = std::dynamic_pointer_cast<const ReceiveBattleRewardsEvent>(profile_event)) {
    return is_fetched ? gacha_->HandleReceiveBattleRewardsEvent(battle) : Routine();
  }
  if (auto rank_up = std::dynamic_pointer_cast<const RankUpEvent>(profile_event)) return ShowRankUp(rank_up);
  if (const auto* const xp = dynamic_cast<const XPAwardedEvent*>(profile_event.get())) {
    // An award without an entry for XP counts as 0.
    return is_fetched ? top_bar_->XPRewardAnimStart(xp->awarded_currency.ValueOr(CurrencyIds::xp, 0)) : Routine();
  }
  if (auto trophies = std::dynamic_pointer_cast<const TrophiesAwardedEvent>(profile_event)) {
    return is_fetched ? live_events_->HandleTrophiesAwardedEvent(trophies) : Routine();
  }
  if (auto rank_up = std::dynamic_pointer_cast<const HonourRankUpEvent>(profile_event))
    return ShowHonourRankUp(rank_up);
  // An unknown kind is logged and then ends like any other, so that the events behind it still get
  // their turn.
  logger_->Error("Unhandled profile event type!");
  return {};
}

Routine ProfileEvents::RevealAward(Shared<const AwardItemsEvent> award) {
  if (award->reason == AwardReasons::rewarded_video) rewarded_ads_->HandleRewardFetched();
  std::exception_ptr failure;
  // Holds the failure back instead of letting it end the routine: after any error but
  // DialogNotShownError, the pack contents below are still revealed.
  std::function<void(const std::exception_ptr&)> keep = [&failure](const std::exception_ptr& error) {
    failure = error;
  };
  co_await WrapError(live_events_->RevealLiveEventContents(award), keep, logger_);
  // Then all of it comes again with the next profile.
  if (failure && ErrorAs<DialogNotShownError>(failure)) std::rethrow_exception(failure);
  co_await gacha_->RevealGachaPackContents(award);
}

Routine ProfileEvents::ShowRankUp(Shared<const RankUpEvent> rank_up) {
  // Waits until there is card data, since the model is built from it.
  const Shared<const CardData> cards = co_await repository_->CardData();
  co_await ShowRankUpDialog(std::make_shared<RankUpModel>(
      *rank_up, *cards, IsEnabled("/clans"), IsEnabled("/liveEvents/seasons"), IsEnabled("/liveEvents/tamsicRanked")));
}

Routine ProfileEvents::ShowHonourRankUp(Shared<const HonourRankUpEvent> rank_up) {
  const Shared<const CardData> cards = co_await repository_->CardData();
  co_await ShowRankUpDialog(std::make_shared<RankUpModel>(*rank_up, *cards));
}

Routine ProfileEvents::ShowRankUpDialog(Shared<RankUpModel> model) {
  const ShowDialogParameters parameters = {.content_scene_name = ContentSceneNames::rank_up_content,
                                           .focus = ShowsModel(model),
                                           .finished = FinishRankUp,
                                           .show_background_image = true,
                                           .allow_duplicates_in_queue = true,
                                           .allow_duplicates_in_stack = true,
                                           .requires_clear_stack = true,
                                           .block_other_dialogs = true};
  // What floats would keep it waiting, and with it all that the player gets meanwhile.
  dialogs_->HideAllFloatingDialogs(DialogResult::Abort);
  co_await ShowUntilClosed(*dialogs_, parameters);
  // Only once the dialog has closed. Nobody waits for the two answers; subscriptions_ keeps the
  // requests going after this routine has ended.
  store_->RefreshStoreItems().Subscribe().AddTo(subscriptions_);
  customisations_->RefreshCustomisations().Subscribe().AddTo(subscriptions_);
}

// Asks for the value present now and does not wait: without one, the default of
// FeatureConfiguration decides.
bool ProfileEvents::IsEnabled(std::string_view path) const {
  return PresentValue(config_->GetConfig<FeatureConfiguration>(path)).value_or(FeatureConfiguration()).is_enabled;
}

}  // namespace OrvikGames::Tamsic
