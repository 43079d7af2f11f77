/*
 * Sends a report when a control is used, if the configuration allows it. SendTrackingEvent asks
 * the providers on and below the object for leave, gathers their payloads at once, and sends them
 * after a short delay. The flag send_in_progress_ spans the whole of this, so presses in between
 * are dropped, not queued.
 */
#include "frontend/navigation/ui_interaction_tracking.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/i_config_service.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/navigation/i_tracking_data_provider.h"
#include "frontend/navigation/i_ui_location_service.h"

namespace OrvikGames::Tamsic {

void UiInteractionTracking::FrontendConfiguration::Describe(Fields<FrontendConfiguration>& fields) {
  fields("isUIInterationTrackingEnabled", &FrontendConfiguration::is_ui_interation_tracking_enabled);
}

void UiInteractionTracking::Describe(Fields<UiInteractionTracking>& fields) {
  using Self = UiInteractionTracking;
  fields("eventId", &Self::event_id_);
  fields("startDelayTime", &Self::start_delay_time_)("finishDelayTime", &Self::finish_delay_time_);
}

void UiInteractionTracking::Declare(ComponentRules& rules) {
  rules.Operation("SendTrackingEvent", &UiInteractionTracking::SendTrackingEvent);
}

void UiInteractionTracking::OnInitialise() {
  // Later changes of the configuration arrive here too; until the first value, tracking is off.
  config_service_->GetConfig<FrontendConfiguration>("/frontend")
      .Subscribe([this](const FrontendConfiguration& configuration) {
        is_tracking_enabled_ = configuration.is_ui_interation_tracking_enabled;
      })
      .AddTo(Lifetime());
}

void UiInteractionTracking::SendTrackingEvent() {
  if (!is_tracking_enabled_ || event_id_.empty() || send_in_progress_) return;
  const std::vector<ITrackingDataProvider*> providers = Object().FindAllBelow<ITrackingDataProvider>(Hidden::Include);
  // One refusal is enough to drop the report. Without providers it still goes out, with the
  // position alone.
  if (!std::ranges::all_of(providers, &ITrackingDataProvider::IsTrackingEventAllowed)) return;

  send_in_progress_ = true;
  // The payload is built now, not when the timer ends, so it tells where the player was at the
  // press.
  const auto send = [this, payload = PayloadOf(providers)](Unit) { return tamsic_api_->Track(event_id_, payload); };
  // Runs after failure as well as success, or else one lost report would silence the control for
  // good. With the default delays, a report sent at 0.1 s and answered at 0.4 s frees the control
  // at 1.4 s.
  const auto end = [this] { send_in_progress_ = false; };
  // A report that is lost is not for the player.
  (Timer(FromSeconds(start_delay_time_)) | FlatMap(send) | Delay(FromSeconds(finish_delay_time_)) |
   Catch([](const std::exception_ptr&) {}) | Finally(end))
      .Subscribe()
      .AddTo(Lifetime());
}

Json::Object UiInteractionTracking::PayloadOf(const std::vector<ITrackingDataProvider*>& providers) const {
  Json::Object payload = {{"position", ui_location_service_->GetCurrentUILocation()}};
  for (const ITrackingDataProvider* const provider : providers) {
    for (const auto& [key, value] : provider->GetPayload()) {
      // The first value of a key stays, and "position" is taken from the start. If two providers
      // give the same key with 3 and 5, 3 is sent and 5 is logged.
      if (payload.Contains(key)) {
        logger_->ErrorFormat("UiInteractionTracking - Adding duplicate key={0} for payload for event={1} in object={2}",
                             key, event_id_, Object().Name());
      } else {
        payload[key] = value;
      }
    }
  }
  return payload;
}

}  // namespace OrvikGames::Tamsic
