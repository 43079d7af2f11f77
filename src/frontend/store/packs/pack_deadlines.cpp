#include "pack_deadlines.h"

#include <algorithm>
#include <optional>

#include "api/records/player_profile.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/types/constants.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "game/state/game_state_repository.h"
#include "game/state/next_profile.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration reminder_delay = 5s;

struct SlotOutlook {
  std::optional<Instant> next_unlock;
  bool can_start = false;  // a pack that nobody has started yet

  bool operator==(const SlotOutlook&) const = default;
};

SlotOutlook OutlookOf(const PlayerProfile& profile, Instant now) {
  SlotOutlook outlook;
  for (const std::optional<GachaSlot>& slot : profile.gacha_slots) {
    if (!slot || slot->pack_id.empty()) continue;
    outlook.can_start |= !slot->unlocks_at;
    if (slot->unlocks_at < now) continue;
    outlook.next_unlock = std::min(*slot->unlocks_at, outlook.next_unlock.value_or(Instant::Greatest()));
  }
  return outlook;
}

}  // namespace

void PackDeadlines::OnInitialise() {
  FollowSlots();
  FollowKillPack();
  FollowFreePack();
  repository_->PlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { FetchAfter(*profile); })
      .AddTo(subscriptions_);
}

// --- Notifications

void PackDeadlines::FollowSlots() {
  const auto look = [this](const Shared<const PlayerProfile>& profile) { return OutlookOf(*profile, clock_->Now()); };
  const auto notify = [this](const SlotOutlook& outlook) {
    notifications_->CancelNotification(LocalNotificationId::GachaSlotReminder);
    notifications_->CancelNotification(LocalNotificationId::GachaSlotReady);
    if (outlook.next_unlock) {
      Notify(LocalNotificationId::GachaSlotReady, "NOTIFICATION_SKULL_READY", *outlook.next_unlock);
    } else if (outlook.can_start) {
      Notify(LocalNotificationId::GachaSlotReminder, "NOTIFICATION_SKULL_REMINDER", clock_->Now(), reminder_delay);
    }
  };
  (repository_->PlayerProfile() | Map(look) | Distinct()).Subscribe(notify).AddTo(subscriptions_);
}

// The battle pass has taken the place of this pack wherever it is on.
void PackDeadlines::FollowKillPack() {
  const auto deadline = [](const Shared<const PlayerProfile>& profile, const FeatureConfiguration& battlepass) {
    return battlepass.is_enabled ? std::nullopt : profile->GetTimestamp(PackIds::kill);
  };
  const auto notify = [this](std::optional<Instant> deadline) {
    if (deadline >= clock_->Now()) Notify(LocalNotificationId::KillPack, "NOTIFICATION_KILL_PACK", *deadline);
  };
  (CombineLatest(repository_->PlayerProfile(), config_->GetConfig<FeatureConfiguration>("/liveEvents/battlepass"),
                 deadline) |
   Distinct())
      .Subscribe(notify)
      .AddTo(subscriptions_);
}

void PackDeadlines::FollowFreePack() {
  const auto deadline = [](const Shared<const PlayerProfile>& profile) {
    return profile->GetTimestamp(PackIds::timed_free);
  };
  const auto notify = [this](std::optional<Instant> deadline) {
    if (deadline >= clock_->Now()) Notify(LocalNotificationId::FreePack, "NOTIFICATION_FREE_PACK", *deadline);
  };
  (repository_->PlayerProfile() | Map(deadline) | Distinct()).Subscribe(notify).AddTo(subscriptions_);
}

void PackDeadlines::Notify(LocalNotificationId id, const char* body, Instant moment,
                           std::optional<Duration> after_close) {
  const auto text = [this](const char* key) {
    const std::string* const found = texts_->Find(key);
    return found ? *found : std::string();
  };
  notifications_->SendNotification(id, text("GAME_TITLE"), text(body), moment, after_close);
}

// --- The next profile

void PackDeadlines::FetchAfter(const PlayerProfile& profile) {
  const Instant now = clock_->Now();
  std::optional<Instant> next = OutlookOf(profile, now).next_unlock;
  for (const char* const pack : {PackIds::kill, PackIds::timed_free}) {
    const std::optional<Instant> deadline = profile.GetTimestamp(pack);
    if (deadline >= now) next = std::min(*deadline, next.value_or(*deadline));
  }
  next_profile_->FetchAt(next);
}

}  // namespace OrvikGames::Tamsic
