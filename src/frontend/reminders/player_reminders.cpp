/*
 * Turns the player's profile, the live events and two feature switches into a plan of reminders,
 * and brings the notification service in line with it. Whenever one of these sources changes, a
 * new Plan is built against the current time. Plans that count as equal are filtered out, and the
 * rest go to Take, which sends or cancels each kind it knows. Plan holds at most one reminder of a
 * kind, because the service also keeps one for each id.
 */
#include "player_reminders.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "api/records/player_profile.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/types/constants.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

using enum LocalNotificationId;

// Also the list of kinds that Take goes through: one that is missing here is neither sent nor
// cancelled. The test ids are left out, so a new plan does not disturb them.
constexpr std::pair<LocalNotificationId, const char*> bodies[] = {
    {KillPack, "NOTIFICATION_KILL_PACK"},
    {FreePack, "NOTIFICATION_FREE_PACK"},
    {GachaSlotReady, "NOTIFICATION_SKULL_READY"},
    {GachaSlotReminder, "NOTIFICATION_SKULL_REMINDER"},
    {ObjectivesReady, "NOTIFICATION_OBJECTIVES_READY"},
    {CampaignEnergyRecharge, "NOTIFICATION_CAMPAIGN_ENERGY_CHARGED"},
    {CampaignStarted, "NOTIFICATION_CAMPAIGN_START"},
    {CampaignEndingSoon, "NOTIFICATION_CAMPAIGN_ENDING_SOON"},
};

struct Reminder {
  // The backend tells the same moment a little differently each time.
  bool operator==(const Reminder& other) const {
    // Subtracting the earlier from the later gives the distance whichever side is first. Moments 4
    // seconds apart are equal, 5 seconds apart are not. This equality does not carry over: 0
    // equals 4 and 4 equals 8, but 0 does not equal 8, so it is no basis for sorting or hashing.
    const Duration difference = std::max(moment, other.moment) - std::min(moment, other.moment);
    return difference < 5s && campaign == other.campaign && after_leaving == other.after_leaving;
  }

  Instant moment;
  std::string campaign;                   // its title, if the reminder names one
  std::optional<Duration> after_leaving;  // in place of the moment
};

// When the last point of energy is back. None if it already is, or if the player has not joined.
std::optional<Instant> FullEnergyIn(const PlayerProfile& profile, const std::string& event_id) {
  const LiveEventSaveData* const save = profile.live_events.Find(event_id);
  // The check for an empty list is needed because the maximum of an empty range is undefined.
  if (!save || !save->campaign || save->campaign->recharge_times.empty()) return {};
  return std::ranges::max(save->campaign->recharge_times);
}

}  // namespace

// Of each kind, the earliest that is still to come.
class PlayerReminders::Plan {
 public:
  Plan(Instant now, std::string language) : now_(now), language_(std::move(language)) {}

  // The time of planning is left out, since it differs from plan to plan and would make each of
  // them look new. The language counts, because the texts must be sent again in the new one.
  bool operator==(const Plan& other) const { return language_ == other.language_ && reminders_ == other.reminders_; }
  const Reminder* Find(LocalNotificationId id) const {
    const auto found = reminders_.find(id);
    return found == reminders_.end() ? nullptr : &found->second;
  }

  void Note(LocalNotificationId id, std::optional<Instant> moment, const std::string& campaign = {}) {
    // A moment that is exactly now is dropped as well.
    if (!moment || *moment <= now_) return;
    const Reminder* const earlier = Find(id);
    // With 14:00 noted first and 12:00 after it, 12:00 remains. On a tie the first one stays,
    // together with its campaign title.
    if (!earlier || *moment < earlier->moment) reminders_[id] = {*moment, campaign, {}};
  }

  // While one pack unlocks, the others have to wait.
  void NoteSlots(const std::vector<std::optional<GachaSlot>>& slots) {
    bool can_start = false;
    for (const std::optional<GachaSlot>& slot : slots) {
      if (!slot || slot->pack_id.empty()) continue;
      // A filled slot without an unlock time has not been started. One whose time has passed
      // counts neither as startable nor as still to come, as Note drops it.
      can_start |= !slot->unlocks_at;
      Note(GachaSlotReady, slot->unlocks_at);
    }
    // An entry for GachaSlotReady means that a pack is still unlocking. If A unlocks at 12:00 and
    // B is not started, only the ready reminder is planned; once 12:00 has passed, B brings this
    // one, 5 seconds after leaving. Its moment stays at the default, so it does not make two plans
    // differ.
    if (can_start && !Find(GachaSlotReady)) reminders_[GachaSlotReminder].after_leaving = 5s;
  }

  void NoteCampaigns(const LiveEventsResponse& events, const PlayerProfile& profile) {
    for (const auto& [key, event] : events.live_events) {
      if (event.GetEventType() != LiveEventType::Campaign) continue;
      // Noted before the check below, because it concerns campaigns that have not begun; Note
      // drops those that have.
      Note(CampaignStarted, event.active_start_time, event.campaign->title);
      // From here on only running campaigns matter: the start belongs to the campaign's time, the
      // end does not.
      if (event.active_start_time > now_ || event.active_end_time <= now_) continue;
      // A campaign that ends at 18:00 is announced at 17:00. During its last hour that moment is
      // past, and Note drops it.
      Note(CampaignEndingSoon, event.active_end_time - 1h, event.campaign->title);
      Note(CampaignEnergyRecharge, FullEnergyIn(profile, event.id));
    }
  }

 private:
  Instant now_;
  std::string language_;  // in which the player is told
  std::map<LocalNotificationId, Reminder> reminders_;
};

// The battle pass has taken the place of the pack for skulls wherever it is on.
void PlayerReminders::Initialise() {
  const auto make = [this](const Shared<const PlayerProfile>& profile, const Shared<const LiveEventsResponse>& events,
                           const FeatureConfiguration& battle_pass, const FeatureConfiguration& free_pack) {
    // The clock and the language are read anew for each plan, so what is past is judged at the
    // time the data arrives.
    Plan plan(clock_->Now(), texts_->CurrentLanguage());
    if (!battle_pass.is_enabled) plan.Note(KillPack, profile->GetTimestamp(PackIds::kill));
    if (free_pack.is_enabled) plan.Note(FreePack, profile->GetTimestamp(PackIds::timed_free));
    plan.NoteSlots(profile->gacha_slots);
    for (const ObjectiveSlot& slot : profile->objective_slots) plan.Note(ObjectivesReady, slot.next_objective_time);
    plan.NoteCampaigns(*events, *profile);
    return plan;
  };
  (CombineLatest(repository_->LatestPlayerProfile(), repository_->LiveEvents(),
                 config_->GetConfig<FeatureConfiguration>("/liveEvents/battlepass"),
                 config_->GetConfig<FeatureConfiguration>("/freePack"), make) |
   Distinct())
      .Subscribe([this](const Plan& plan) { Take(plan); })
      .AddTo(subscriptions_);
}

// Sends every kind in the plan, even those that did not change, and cancels the rest. Reminders
// left from an earlier plan, or from an earlier run, thus disappear once their cause is gone.
void PlayerReminders::Take(const Plan& plan) {
  for (const auto& [id, body] : bodies) {
    if (const Reminder* const reminder = plan.Find(id)) {
      notifications_->SendNotification(id, TextOf("GAME_TITLE"), Format(TextOf(body), TextOf(reminder->campaign)),
                                       reminder->moment, reminder->after_leaving);
    } else {
      notifications_->CancelNotification(id);
    }
  }
}

std::string PlayerReminders::TextOf(const std::string& key) const {
  const std::string* const text = texts_->Find(key);
  // A key without a text is shown as it is, which lets a campaign carry a plain title.
  return text ? *text : key;
}

}  // namespace OrvikGames::Tamsic
