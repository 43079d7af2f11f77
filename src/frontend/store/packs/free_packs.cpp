/*
 * Makes the models of three packs that come back: one paid for with kills, one on a timer and one
 * for a video. For each, a deadline becomes a Wait, which says whether the time is still to come,
 * and the model is built from that together with a price, a switch or an ad. The first two
 * deadlines are timestamps in the player's profile, the third belongs to the ad placement. Beside
 * the models, OnInitialise listens for rewarded videos and notes which pack they were for.
 */
#include "free_packs.h"

#include <algorithm>

#include "api/records/backend_settings.h"
#include "api/records/player_profile.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/look_until.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "frontend/store/shop/await_video_awards.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/pressed_pack.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "platform/i_rewarded_ad_service.h"

namespace OrvikGames::Tamsic {
namespace {

// An empty one if there is none.
AdPlacement PlacementForPack(const AdConfigResponse& config) {
  const auto is_for_pack = [](const AdPlacement& placement) {
    return placement.enabled && placement.location == AdPlacementLocation::Objectives;
  };
  // The first match wins, and further placements for the same location are ignored.
  const auto found = std::ranges::find_if(config.placements, is_for_pack);
  return found == config.placements.end() ? AdPlacement() : *found;
}

// The order matters. Without a target, 0 kills of 0 would pass for Open, so that is Loading.
// Waiting goes before counting: 25 kills of 20 are Locked during the wait and Open after it, while
// 19 are Unlocked.
KillPackState StateOf(const KillPackModel& pack, bool is_waiting) {
  if (pack.target_kills <= 0) return KillPackState::Loading;
  if (is_waiting) return KillPackState::Locked;
  return pack.player_kills < pack.target_kills ? KillPackState::Unlocked : KillPackState::Open;
}

}  // namespace

struct FreePacks::Wait {
  Instant deadline;
  bool is_on;

  // Distinct needs this to tell whether anything has changed.
  bool operator==(const Wait&) const = default;

  // Whether there is a pack matters only once the wait is over.
  FreePackState StateOf(bool has_pack) const {
    if (is_on) return FreePackState::Locked;
    return has_pack ? FreePackState::Open : FreePackState::Unavailable;
  }
};

void FreePacks::OnInitialise() {
  const Observable<std::vector<AdPlacement>> placements =
      repository_->AdConfig() | Map([](const Shared<const AdConfigResponse>& config) {
        return std::vector<AdPlacement>{PlacementForPack(*config)};
      });
  AwaitVideoAwards(*ads_, *loading_, placements).Subscribe().AddTo(subscriptions_);
  const auto note = [this](const RewardedPlacement& video) {
    const auto config = PresentValue(repository_->AdConfig());
    // Looked up at the time of the reward, so it follows the configuration as it is then.
    const AdPlacement pack = config ? PlacementForPack(**config) : AdPlacement();
    // The stream tells of other videos as well, so only the one for this placement notes a pack.
    if (pack.placement_id == video.placement_name) pressed_pack_->Note(pack.pack_asset_id);
  };
  ads_->AdRewarded().Subscribe(note).AddTo(subscriptions_);
}

Observable<Shared<KillPackModel>> FreePacks::CreateKillPackModel() const {
  const auto kills = [](const Shared<const PlayerProfile>& profile) {
    return profile->GetCurrency(CurrencyIds::kills);
  };
  const auto make = [](const Shared<const StoreItemModel>& item, const Wait& wait, int player_kills) {
    // An item that is missing or has no price gives a target of 0, which StateOf turns into
    // Loading.
    const std::optional<Price> price = item ? item->Price() : std::nullopt;
    const auto model = std::make_shared<KillPackModel>(KillPackModel{
        .deadline = wait.deadline, .player_kills = player_kills, .target_kills = price ? price->amount : 0});
    model->state = StateOf(*model, wait.is_on);
    return model;
  };
  // The profile changes for many reasons; Distinct lets through only a change in the kills.
  return CombineLatest(store_->GetModelOrDefault(PackIds::kill) | Distinct(), WaitFor(PackIds::kill),
                       repository_->PlayerProfile() | Map(kills) | Distinct(), make);
}

Observable<Shared<FreePackModel>> FreePacks::CreateFreePackModel() const {
  const auto make = [](const FeatureConfiguration& config, const Wait& wait) {
    return std::make_shared<FreePackModel>(
        FreePackModel{.state = wait.StateOf(true), .deadline = wait.deadline, .enabled = config.is_enabled});
  };
  return CombineLatest(config_->GetConfig<FeatureConfiguration>("/freePack"), WaitFor(PackIds::timed_free), make);
}

Observable<Shared<FreePackModel>> FreePacks::CreateAdFreePackModel() const {
  const auto make = [this](const std::string& placement_id, const Wait& wait) {
    if (placement_id.empty()) return std::make_shared<FreePackModel>(FreePackModel{.deadline = Instant()});
    // Asked anew for each model, because the answer can change while the placement stays the same.
    const bool is_there = ads_->IsRewardedVideoAvailableForPlacement(placement_id);
    return std::make_shared<FreePackModel>(
        FreePackModel{.state = wait.StateOf(is_there),
                      .deadline = wait.deadline,
                      .enabled = true,
                      .ad_placement_id = placement_id,
                      .on_clicked = [=, this] { ads_->PlayRewardedVideo(placement_id); }});
  };
  const auto follow = [=, this](const Shared<const AdConfigResponse>& config) {
    const AdPlacement placement = PlacementForPack(*config);
    return CombineLatest(WaitUntil(placement.next_available_time), ads_->AdAvailability(),
                         [=](const Wait& wait, bool) { return make(placement.placement_id, wait); });
  };
  // A new configuration drops the wait for the old placement and starts one for the new.
  return repository_->AdConfig() | SwitchMap(follow);
}

Observable<FreePacks::Wait> FreePacks::WaitUntil(Instant deadline) const {
  // The deadline itself still belongs to the wait: for 12:00 it is on at 12:00 sharp and off just
  // after.
  const auto look = [=, this](Unit) { return Wait{deadline, deadline >= clock_->Now()}; };
  // However often the clock is looked at, Distinct passes on only the first Wait and the one where
  // it ends.
  return LookUntil(deadline, *clock_) | Map(look) | Distinct();
}

Observable<FreePacks::Wait> FreePacks::WaitFor(const char* timestamp) const {
  return repository_->PlayerProfile() | Map([timestamp](const Shared<const PlayerProfile>& profile) {
           // A timestamp the profile does not have becomes the earliest instant, so there is
           // nothing to wait for.
           return profile->GetTimestamp(timestamp, Instant::Least());
         }) |
         Distinct() | SwitchMap([this](Instant deadline) { return WaitUntil(deadline); });
}

}  // namespace OrvikGames::Tamsic
