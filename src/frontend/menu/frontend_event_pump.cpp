#include "frontend_event_pump.h"

#include <algorithm>

#include "api/records/player_events.h"
#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/text/errors.h"
#include "foundation/config/i_config_service.h"
#include "foundation/config/switches.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/helpers/wrap_error.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "frontend/accounts/i_account_service.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/contracts/i_live_event_service.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/social/i_message_service.h"
#include "frontend/social/in_app_message_model.h"
#include "game/settings/i_game_config.h"
#include "game/settings/persistent_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/shown_dialog.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration patience_with_data = 10s, patience_with_event = 30s;
// Whatever else has waited for the menu to come to rest goes first.
constexpr Duration rest_before_offers = 200ms;
constexpr std::size_t ids_kept = 200;

struct InAppMessagesConfiguration {
  bool is_enabled = true;

  static void Describe(Fields<InAppMessagesConfiguration>& fields) {
    fields("isEnabled", &InAppMessagesConfiguration::is_enabled);
  }
};

bool Contains(const std::vector<std::string>& ids, const std::string& id) {
  return std::ranges::find(ids, id) != ids.end();
}

}  // namespace

void FrontendEventPump::OnInitialise() {
  container_->Inject(deep_links_);
  container_->Inject(featured_item_);
  container_->Inject(profile_events_);
}

void FrontendEventPump::Activation() {
  FollowWhatToOffer();
  FollowMessages();
  featured_item_.Begin();
  routines_.Start(HandleEvents());
}

Routine FrontendEventPump::Cleanup() {
  routines_.StopAll();
  running_.Clear();
  featured_item_.Stop();
  return {};
}

void FrontendEventPump::FollowWhatToOffer() {
  const auto take_time = [](bool is_at_rest) -> Observable<bool> {
    return is_at_rest ? Return(true) | Delay(rest_before_offers) : Return(false);
  };
  (menu_->IsAtRest() | SwitchMap(take_time))
      .Subscribe([this](bool is_at_rest) { is_menu_at_rest_ = is_at_rest; })
      .AddTo(running_);
  IsSwitchedOn(*config_, "/frontend/accountLoginPrompt")
      .Subscribe([this](bool is_wanted) { ask_account_login_ = is_wanted; })
      .AddTo(running_);
}

void FrontendEventPump::FollowMessages() {
  const auto config = PresentValue(config_->GetConfig<InAppMessagesConfiguration>("/inAppMessages"));
  if (config && !config->is_enabled) return;
  messages_->Messages()
      .Subscribe([this](const std::vector<InAppMessage>& messages) { in_app_messages_ = messages; })
      .AddTo(running_);
  messages_->GetMessages("frontend");
}

Routine FrontendEventPump::HandleEvents() {
  // What never arrives must not hold up the profiles.
  const Observable<Unit> data =
      Merge(repository_->WhenInitComplete(InitFlags::CardDatabase | InitFlags::Store), Timer(patience_with_data));
  co_await data;
  auto& profiles = repository_->RawPlayerProfile();
  for (;;) {
    co_await NextFrame();
    if (profiles.KeepWaiting()) {
      co_await UseQuietMoment();
    } else {
      // It leaves the queue when all of it has been shown, so that the next menu goes on where this one ends.
      const Shared<const PlayerProfile> profile = profiles.Queue().front();
      co_await HandleProfile(profile);
      profiles.Pop();
    }
  }
}

Routine FrontendEventPump::HandleProfile(Shared<const PlayerProfile> profile) {
  logger_->Info("FrontendController.HandleEvents - start processing profile");
  const ProfileType type = profile->profile_type;
  if (type == ProfileType::InitialRestore) repository_->SetPlayerProfile(profile);
  for (const Shared<const Event>& event : profile->events) {
    if (!Contains(HandledEvents(*profile), event->id)) co_await HandleNewEvent(profile, event);
  }
  repository_->SetPlayerProfile(profile);
  ClearHandledEvents(*profile);
  may_offer_ |= type == ProfileType::InitialServer || type == ProfileType::Fetched;
  logger_->Info("FrontendController.HandleEvents - finished processing profile events");
}

Routine FrontendEventPump::HandleNewEvent(Shared<const PlayerProfile> profile, Shared<const Event> event) {
  // While an opponent is sought, nobody would see it. If one is found, it waits for the next menu.
  const Observable<bool> uncovered = scene_loader_->LoadingScreenShown() | Filter(std::logical_not());
  co_await uncovered;
  const RoutineHandle showing = routines_.Start(profile_events_.HandleEvent(event, profile->profile_type));
  const bool takes_time = !showing.HasEnded();
  const Subscription patience = EndWhenNothingIsShown(showing);
  co_await showing;
  // What could not be shown comes again with the next profile.
  if (showing.Error() && ErrorAs<DialogNotShownError>(showing.Error())) co_return;
  HandledEvents(*profile).push_back(event->id);
  // The game may be closed before the last event has been shown. The others are cleared together.
  if (takes_time) Request([&] { return gacha_->ClearPlayerEvent(event->id, /*refresh=*/true); });
}

// An event may wait for what never comes, and the profiles behind it must not.
Subscription FrontendEventPump::EndWhenNothingIsShown(const RoutineHandle& showing) const {
  const auto end = [this, showing] {
    logger_->Warning("FrontendController.HandleEvents - gave up an event that shows nothing");
    showing.Stop();
  };
  return (dialogs_->DialogVisible() | Debounce(patience_with_event) | Filter(std::logical_not())).Subscribe(end);
}

std::vector<std::string>& FrontendEventPump::HandledEvents(const PlayerProfile& profile) {
  std::vector<std::string>* const shared = profile.HandledEvents();
  return shared ? *shared : handled_events_;
}

void FrontendEventPump::ClearHandledEvents(const PlayerProfile& profile) {
  std::vector<std::string>& handled = HandledEvents(profile);
  std::vector<std::string> ids;
  for (const Shared<const Event>& event : profile.events) {
    if (!event->id.empty() && Contains(handled, event->id)) ids.push_back(event->id);
  }
  Request([&] { return gacha_->ClearPlayerEvents(ids, /*refresh=*/true); });
  // A profile that was held up on its way may still bring events that are long gone, so that they are not forgotten at
  // once.
  if (handled.size() > ids_kept) std::erase_if(handled, [&](const std::string& id) { return !Contains(ids, id); });
}

// Messages come before offers. An offer is not worth waiting for: the next profile is another occasion.
Routine FrontendEventPump::UseQuietMoment() {
  if (in_app_messages_.empty() && !may_offer_) return {};
  const bool is_covered = !dialogs_->GetDialogStackSceneNames().empty();
  may_offer_ &= !is_covered;
  if (is_covered || !is_menu_at_rest_) return {};
  if (!in_app_messages_.empty()) return HandleNextMessage();
  may_offer_ = false;
  Log::Guard([this] { OfferOneThing(); });
  return {};
}

Routine FrontendEventPump::HandleNextMessage() {
  const InAppMessage message = in_app_messages_.front();
  in_app_messages_.erase(in_app_messages_.begin());
  SendFeedback(message, MessageFeedbackType::Delivered);
  co_await WrapError(HandleMessage(message), nullptr, logger_);
}

Routine FrontendEventPump::HandleMessage(InAppMessage message) {
  const std::string headline = message.content ? message.content->headline : "";
  errors_->AddContextLog("FrontendController::HandleMessage", {{{"headline", headline}}});
  const auto model = std::make_shared<InAppMessageModel>(message);
  model->on_ok_button_clicked += [this, message] {
    if (message.content && message.content->button) deep_links_.Follow(*message.content->button);
    SendFeedback(message, MessageFeedbackType::Dismissed);
  };
  model->on_close_button_clicked += [this, message] { SendFeedback(message, MessageFeedbackType::Dismissed); };
  const ShowDialogParameters parameters = {.content_scene_name = ContentSceneNames::in_app_message,
                                           .focus = ShowsModel(model),
                                           .show_background_image = true};
  co_await ShowUntilClosed(*dialogs_, parameters);
  SendFeedback(message, MessageFeedbackType::Displayed);
}

void FrontendEventPump::SendFeedback(const InAppMessage& message, MessageFeedbackType feedback) {
  Request([&] { return messages_->SendMessageFeedback(message, feedback); });
}

// Nobody waits for the answer.
void FrontendEventPump::Request(const std::function<Observable<Unit>()>& send) {
  Log::Guard([&] { send().Subscribe().AddTo(Lifetime()); });
}

// Who has read an offer is not led into the shop as well, away from what he is at by the next profile.
void FrontendEventPump::OfferOneThing() {
  if (std::exchange(ask_account_login_, false)) {
    featured_item_.GiveUp();
    return accounts_->ShowAccountLogin();
  }
  // Asked only now, since offering the pass takes the reason away.
  const auto reason = PresentValue(live_events_->GetBattlepassUpsellReason()).value_or(BattlepassUpsellReason::None);
  if (reason == BattlepassUpsellReason::None) return featured_item_.Follow();
  featured_item_.GiveUp();
  live_events_->ShowBattlepassUpsellPopup(reason);
  game_config_->Change().battlepass_upsell_last_shown_at[reason] = clock_->Now();
}

}  // namespace OrvikGames::Tamsic
