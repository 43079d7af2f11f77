/*
 * Turns the live events and the profile of the player into at most three local notifications: the
 * next campaign start, the next warning before an end, and the next full energy. Each new value of
 * either source gives a fresh Plan, and Distinct() lets it through only if it differs from the
 * last. Take() then sends or cancels one notification for each kind.
 */
#include "campaign_reminders.h"

#include <algorithm>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "api/records/player_profile.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

struct CampaignReminders::Reminder {
  // The backend tells the same moment a little differently each time.
  bool operator==(const Reminder& other) const {
    const Duration difference = std::max(moment, other.moment) - std::min(moment, other.moment);
    // For the same campaign, 10:00:00 and 10:00:04 count as equal, while 10:00:05 is a new
    // reminder. Without this slack, small shifts would schedule everything again.
    return difference < 5s && campaign == other.campaign;
  }

  Instant moment;
  std::string campaign;
};

struct CampaignReminders::Plan {
  // Compares the reminders with their own tolerance. The language counts too, so a plan made after
  // a change of language is sent again with new texts.
  bool operator==(const Plan&) const = default;

  std::optional<Reminder> start, end, energy;
  std::string language;  // in which they are written
};

namespace {

constexpr Duration warning_before_end = 1h;

// When the last point of energy is back. None if it already is, or if the player has not joined.
std::optional<Instant> FullEnergyIn(const PlayerProfile& profile, const std::string& event_id) {
  const LiveEventSaveData* const save = profile.live_events.Find(event_id);
  if (!save || !save->campaign || save->campaign->recharge_times.empty()) return {};
  // Energy is full only when the latest of the recharge times has come.
  return std::ranges::max(save->campaign->recharge_times);
}

}  // namespace

void CampaignReminders::Initialise() {
  const auto plan = [this](const Shared<const LiveEventsResponse>& events, const Shared<const PlayerProfile>& profile) {
    return PlanFor(*events, *profile);
  };
  (CombineLatest(repository_->LiveEvents(), repository_->LatestPlayerProfile(), plan) | Distinct())
      .Subscribe([this](const Plan& news) { Take(news); })
      .AddTo(subscriptions_);
}

// The earliest of each kind that is still to come.
CampaignReminders::Plan CampaignReminders::PlanFor(const LiveEventsResponse& events,
                                                   const PlayerProfile& profile) const {
  Plan plan;
  plan.language = texts_->CurrentLanguage();
  const Instant now = clock_->Now();
  const auto note = [now](std::optional<Reminder>& earliest, Instant moment, const Campaign& campaign) {
    // Past moments are refused here, so callers may pass them freely.
    if (moment > now && (!earliest || moment < earliest->moment)) earliest = {moment, campaign.title};
  };
  for (const auto& [key, event] : events.live_events) {
    if (event.GetEventType() != LiveEventType::Campaign) continue;
    note(plan.start, event.active_start_time, *event.campaign);
    // A campaign yet to come gets only its start reminder, and one that is over gets none of the
    // others.
    if (event.active_start_time > now || event.active_end_time <= now) continue;
    // For an end at 18:00 the warning is due at 17:00. From 17:00 on, note() drops it.
    note(plan.end, event.active_end_time - warning_before_end, *event.campaign);
    // The fallback `now` is not later than now, so note() ignores it and no reminder arises.
    note(plan.energy, FullEnergyIn(profile, event.id).value_or(now), *event.campaign);
  }
  return plan;
}

void CampaignReminders::Take(const Plan& plan) {
  using enum LocalNotificationId;
  Remind(CampaignStarted, "NOTIFICATION_CAMPAIGN_START", plan.start);
  Remind(CampaignEndingSoon, "NOTIFICATION_CAMPAIGN_ENDING_SOON", plan.end);
  Remind(CampaignEnergyRecharge, "NOTIFICATION_CAMPAIGN_ENERGY_CHARGED", plan.energy);
}

void CampaignReminders::Remind(LocalNotificationId id, const char* body, const std::optional<Reminder>& reminder) {
  // An empty reminder must cancel, or one from an earlier plan would stay.
  if (!reminder) return notifications_->CancelNotification(id);
  notifications_->SendNotification(id, TextOf("GAME_TITLE"), Format(TextOf(body), TextOf(reminder->campaign)),
                                   reminder->moment);
}

// The title of a campaign is a key, or the text itself.
std::string CampaignReminders::TextOf(const std::string& key) const {
  const std::string* const text = texts_->Find(key);
  return text ? *text : key;
}

}  // namespace OrvikGames::Tamsic
