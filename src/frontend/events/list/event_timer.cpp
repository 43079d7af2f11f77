/*
 * Chooses a label and, where there is a moment to show, a timestamp. One Show maps term and state
 * to a text key and a date, the other puts them on the screen.
 */
#include "event_timer.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/localised_timestamp.h"

namespace OrvikGames::Tamsic {

void EventTimer::Describe(Fields<EventTimer>& fields) {
  fields("labelText", &EventTimer::label_text_)("timer", &EventTimer::timer_);
}

void EventTimer::Show(const EventTerm& term, LiveEvent::State state, bool has_rewards_to_claim) {
  using enum LiveEvent::State;
  if (state == ComingSoon) return Show("STARTS_IN_COUNTDOWN", term.start_date);
  if (state == InProgress) return Show("COUNTDOWN_REMAINING", term.end_date);
  // Ended with nothing to claim falls through to the expired label, as Finished does.
  if (state == Ended && has_rewards_to_claim) return Show("COUNTDOWN_REMAINING", term.expiry_date);
  Show("CAMPAIGN_EXPIRED", std::nullopt);
}

void EventTimer::Show(std::string_view key, std::optional<Instant> moment) {
  label_text_->SetLocalisedText(key);
  // Without a moment the timer is hidden, as it may still hold that of an earlier call.
  timer_->Object().SetActive(moment.has_value());
  if (moment) timer_->SetTimestamp(*moment);
}

}  // namespace OrvikGames::Tamsic
