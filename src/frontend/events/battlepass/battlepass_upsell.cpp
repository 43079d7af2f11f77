/*
 * Decides when to offer the locked track of the running pass, builds the popup for it and reports
 * how the player answered. Decide weighs progress, configuration and rank against notes in the
 * settings, in a fixed order: new season, reached reward, completed levels.
 * CreateBattlepassUpsellModel follows the progress and has Remember note the tiers or levels that
 * the offer covered; Decide reads them back through NotedFor and passes them over. ShowPopup keeps
 * the newest model, since Report needs it when the dialog closes.
 */
#include "battlepass_upsell.h"

#include <algorithm>

#include "api/send_report.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/state/live_event_state.h"
#include "frontend/rewards/reward_model.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "battlepass_configuration.h"
#include "battlepass_progress.h"
#include "battlepass_upsell_popup_model.h"

namespace OrvikGames::Tamsic {
namespace {

using enum BattlepassUpsellReason;
using Notes = OrderedMap<std::string, TimestampedInt>;

// What was noted during an earlier pass counts no more.
int NotedFor(const BattlepassProgress& progress, const Notes& notes, const std::string& player_id) {
  const TimestampedInt* const note = notes.Find(player_id);
  // Zero also stands for a player without a note. The note must be strictly later than the start
  // of the pass.
  return note && note->timestamp > progress.event->active_start_time ? note->value : 0;
}

bool IsOver(int cooldown, std::optional<Instant> since, Instant now) {
  // What was never shown has no cooldown to wait for. The wait must be exceeded: with a cooldown
  // of 60, exactly 60 seconds are not enough.
  return !since || now - *since > std::chrono::seconds(cooldown);
}

// Whether some track offers a reward that was reached after the first tiers.
bool HasReachedOffer(const BattlepassProgress& progress, int tiers_offered) {
  const std::vector<BattlepassStep> steps = StepsOf(progress.Pass());
  // Stops at the first goal that is not reached, which relies on steps in rising order of their
  // goals.
  for (int i = 0; i < std::ssize(steps) && steps[i].goal <= progress.points; ++i) {
    const auto is_offered = [&](const BattlepassRewardTrack& track) {
      const BattlepassReward* const reward = RewardAt(track, steps[i]);
      return reward && reward->upsell_reward;
    };
    // i counts from 0 while tiers_offered is a number of tiers: after 3 of them, i = 3, the fourth
    // tier, is the first to matter.
    if (i + 1 > tiers_offered && std::ranges::any_of(progress.Pass().reward_tracks, is_offered)) return true;
  }
  return false;
}

int CompletedLevels(const BattlepassProgress& progress) {
  const int tiers = progress.Pass().tiers_per_level;
  // Rounds down: 25 tiers reached at 10 per level make 2 completed levels. The test keeps a pass
  // without tiers per level from dividing by zero.
  return tiers > 0 ? progress.CountReached() / tiers : 0;
}

// The points come to a halt at the last tier that is open, until the next level opens.
bool IsHeldUp(const BattlepassProgress& progress) {
  const std::vector<int>& goals = progress.Pass().tier_point_requirements;
  if (goals.empty()) return false;
  const std::int64_t open_tiers = std::int64_t{progress.Pass().tiers_per_level} * progress.open_levels;
  // With 10 tiers per level and 2 open levels this is goals[19]. The clamp keeps the index within
  // goals when no level is open, or when more tiers are open than there are goals. The product is
  // 64 bits wide, so that large numbers don't overflow before they are clamped.
  const int cap = goals[std::clamp<std::int64_t>(open_tiers - 1, 0, std::ssize(goals) - 1)];
  // A cap at the highest goal is the end of the pass and not a halt.
  return cap < std::ranges::max(goals) && progress.points == cap;
}

BattlepassReward BestEarned(const BattlepassProgress& progress, const BattlepassRewardTrack& track) {
  BattlepassReward best;
  for (const BattlepassStep& step : StepsOf(progress.Pass())) {
    const BattlepassReward* const reward = RewardAt(track, step);
    // Later steps overwrite earlier ones, so the last earned reward in step order wins; no values
    // are compared. If none is marked, the default reward is returned.
    if (step.goal <= progress.points && reward && reward->upsell_reward) best = *reward;
  }
  return best;
}

std::string DescriptionFor(BattlepassUpsellReason reason, const BattlepassUpsellPopupModel& offer, bool is_uncapped) {
  if (reason == None) return "";
  if (reason == CompletedCurrentLevels) return "BATTLEPASS_UPSELL_COMPLETED";
  // The reward may lie in a track that the player has already.
  if (reason == RewardReached && offer.next_reward.upsell_reward) return "BATTLEPASS_UPSELL_REWARD";
  return is_uncapped ? "BATTLEPASS_UPSELL_UNCAPPED" : "BATTLEPASS_UPSELL_DEFAULT";
}

BattlepassUpsellPopupModel OfferIn(const BattlepassProgress& progress, BattlepassUpsellReason reason) {
  const Battlepass& pass = progress.Pass();
  BattlepassUpsellPopupModel offer = {.title = pass.title,
                                      .end_time = progress.event->active_end_time,
                                      .perks = pass.perks,
                                      .asset_id = pass.purchase_asset_id,
                                      .num_rewards = progress.CountReached()};
  const BattlepassRewardTrack* const track = progress.LockedTrack();
  offer.battlepass_active = !track;
  if (track) {
    if (progress.is_running) offer.pack_id = track->unlock_pack;
    offer.level_unlocks = track->starting_level_unlocks;
    offer.next_reward = BestEarned(progress, *track);
  }
  // Comes last, because DescriptionFor reads the next_reward filled in above.
  offer.purchase_description = DescriptionFor(reason, offer, pass.is_uncapped);
  return offer;
}

const char* TriggerOf(BattlepassUpsellReason reason) {
  switch (reason) {
    case ShopScreen:
      return "shop_screen";
    case BattlepassScreen:
      return "battlepass_screen";
    case NewSeason:
      return "new_season";
    case RewardReached:
      return "milestone";
    case CompletedCurrentLevels:
      return "max_progress";
    default:
      // Report then leaves the trigger out.
      return nullptr;
  }
}

}  // namespace

// --- Whether to offer it

Observable<BattlepassUpsellReason> BattlepassUpsell::GetReason() {
  const auto decide = [this](const BattlepassProgress& progress, const BattlepassConfiguration& configuration,
                             int rank) { return Decide(progress, configuration, rank); };
  return CombineLatest(FollowBattlepass(*state_, *clock_),
                       config_->GetConfig<BattlepassConfiguration>(BattlepassConfiguration::path), state_->GetRank(),
                       decide);
}

BattlepassUpsellReason BattlepassUpsell::Decide(const BattlepassProgress& progress,
                                                const BattlepassConfiguration& configuration, int rank) const {
  // The store unlocks the track of the pass that runs.
  if (!progress.is_running || rank < configuration.unlock_rank || !progress.LockedTrack()) return None;
  const PersistentGameConfig& settings = settings_->Current();
  const Instant now = clock_->Now();
  const auto last_shown = [&](BattlepassUpsellReason reason) {
    return settings.battlepass_upsell_last_shown_at.ValueOr(reason, std::nullopt);
  };
  // If this was never shown, Least takes the place of the time, so the new season is offered
  // first, ahead of the other reasons and without a cooldown.
  if (last_shown(NewSeason).value_or(Instant::Least()) < progress.event->start_time) return NewSeason;

  const std::string& player = repository_->PlayerID();
  const int tiers_offered = NotedFor(progress, settings.battlepass_upsell_last_reward_tier_shown, player);
  if (IsOver(configuration.upsell_reward_reached_cooldown, last_shown(RewardReached), now) &&
      HasReachedOffer(progress, tiers_offered)) {
    return RewardReached;
  }
  const int levels_offered = NotedFor(progress, settings.battlepass_upsell_last_completed_level_shown, player);
  // IsHeldUp stays true for as long as the player waits at the cap; the comparison with the noted
  // levels keeps the same halt from being offered again.
  const bool has_new_levels = IsHeldUp(progress) && CompletedLevels(progress) > levels_offered;
  const int cooldown = configuration.upsell_completed_current_levels_cooldown;
  return has_new_levels && IsOver(cooldown, last_shown(CompletedCurrentLevels), now) ? CompletedCurrentLevels : None;
}

void ForgetNewSeasonOffer(IGameConfig& settings) {
  // Least is earlier than the start of a pass, so the comparison for NewSeason in Decide holds
  // again.
  settings.Change().battlepass_upsell_last_shown_at[NewSeason] = Instant::Least();
}

// --- The offer

void BattlepassUpsell::ShowPopup(BattlepassUpsellReason reason) {
  // Outlives this call: keep puts each new model into it, and the result handler reads the newest
  // one, or null if none has come.
  const auto shown = std::make_shared<Shared<BattlepassUpsellPopupModel>>();
  const auto keep = [shown](const Shared<BattlepassUpsellPopupModel>& model) { *shown = model; };
  const Shared<IDialog> popup = dialogs_->ShowDialog(DialogOf<BattlepassUpsellPopupModel>(
      ContentSceneNames::battlepass_upsell_popup, CreateBattlepassUpsellModel(reason) | Do(keep)));
  if (!popup) return;
  popup->Result()
      .Subscribe([=, this](DialogResult result) { Report(reason, result, shown->get()); })
      .AddTo(subscriptions_);
}

Observable<Shared<BattlepassUpsellPopupModel>> BattlepassUpsell::CreateBattlepassUpsellModel(
    BattlepassUpsellReason reason) {
  // Shared by all runs of follow in this stream, so that the text of the last offer is at hand
  // once the event is gone.
  const auto last = std::make_shared<BattlepassUpsellPopupModel>();
  const auto follow = [=, this](const BattlepassProgress& progress) {
    // When the pass goes, its offer can still be read, but not bought.
    if (!progress.event) {
      last->pack_id.clear();
      last->pack_store_item = nullptr;
      return Return(std::make_shared<BattlepassUpsellPopupModel>(*last));
    }
    const auto model = std::make_shared<BattlepassUpsellPopupModel>(OfferIn(progress, reason));
    *last = *model;
    // Runs with each progress, even before the store and the reward have answered, so an open
    // popup moves the notes along with the player's tiers.
    Remember(reason, progress);
    const auto complete = [model](const Shared<const StoreItemModel>& item, const Shared<RewardModel>& reward) {
      model->pack_store_item = item;
      model->next_reward_model = reward;
      return model;
    };
    return CombineLatest(store_->GetModelOrDefault(model->pack_id), rewards_->CreateRewardModel(model->next_reward),
                         complete);
  };
  // SwitchMap drops the store and reward streams of the previous progress, so that a late answer
  // can't replace a newer offer.
  return FollowBattlepass(*state_, *clock_) | SwitchMap(follow);
}

// Notes the same counts that Decide compares: once 12 reached tiers are noted, only a 13th is new.
// The time stored with them lets NotedFor ignore them in a later pass.
void BattlepassUpsell::Remember(BattlepassUpsellReason reason, const BattlepassProgress& progress) {
  const std::string& player = repository_->PlayerID();
  if (reason == CompletedCurrentLevels) {
    settings_->Change().battlepass_upsell_last_completed_level_shown[player] = {CompletedLevels(progress),
                                                                                clock_->Now()};
  } else if (reason == RewardReached) {
    settings_->Change().battlepass_upsell_last_reward_tier_shown[player] = {progress.CountReached(), clock_->Now()};
  }
}

void BattlepassUpsell::Report(BattlepassUpsellReason reason, DialogResult result,
                              const BattlepassUpsellPopupModel* shown) {
  // The pass that is current when the dialog closes, which need not be the one that was offered.
  const Shared<const LiveEvent> event = PresentValue(state_->CurrentBattlepass()).value_or(nullptr);
  Json::Object report = {{"response", result == DialogResult::Ok ? "purchase" : "dismiss"},
                         {"battlepass_season_id", event ? event->id : ""}};
  if (const char* const trigger = TriggerOf(reason)) report["trigger"] = trigger;
  if (reason == RewardReached) {
    const auto name = [&]() -> Json {
      if (!shown || shown->next_reward.type == RewardType::None) return {};
      return shown->next_reward.type == RewardType::Character ? shown->next_reward.id
                                                              : shown->next_reward_model->reward_title;
    };
    report["specified_reward"] = name();
  }
  if (reason == RewardReached || reason == CompletedCurrentLevels) {
    // The key stays in the report even if no model has arrived.
    report["reward_count"] = shown ? Json(shown->num_rewards) : Json();
  }
  SendReport(*api_, "battlepass_premium_popup", report).AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
