/*
 * Plays the rewards of a battle as flights over the menu page, and lets the counters run ahead of
 * the profile. OnInitialise() gives handlers to the pack and live event services; each handler
 * passes a routine to Play(), which returns one that the service can wait for. Skulls and trophies
 * share a path: a Flock gets a launch and a land function, Fly() moves it frame by frame, and
 * landings change models through previews_. Packs go through LaunchPack(), Reveal() and
 * FlyIntoSlot() instead. A new profile sets has_new_profile_, and the next OnUpdate() ends the
 * previews.
 */
#include "reward_controller.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "api/records/player_events.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/canvas.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/types/element_at.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/contracts/i_live_event_service.h"
#include "frontend/events/battlepass/battlepass_progress_widget_view_model.h"
#include "frontend/events/seasons/season_summary_view_model.h"
#include "frontend/store/packs/gacha_pack_award_view_model.h"
#include "frontend/store/packs/gacha_slot_view_model.h"
#include "frontend/store/packs/kill_pack_view_model.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/ui_path_follower.h"

#include "trophy_reward_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// Nobody counts more than that, and the profiles behind them must not wait long.
constexpr int most_flyers = 30;
// A flash is a copy that nobody keeps hold of, so it gets its end when it is made.
constexpr Duration life_of_flash = 1s;

// A pack without a model is not ready.
bool IsReady(const Ref<KillPackViewModel>& pack) {
  return pack->Model() && pack->Model()->state == KillPackState::Unlocked;
}

// Takes the first place in list order that is active along with its parents, or null if there is
// none.
SceneObject* FirstShown(const std::vector<Ref<SceneObject>>& places) {
  const auto found = std::ranges::find_if(places, [](const auto& place) { return place->IsActiveInHierarchy(); });
  return found == places.end() ? nullptr : found->Get();
}

// The services wait for it even when its owner is gone.
Routine WaitForEnd(RoutineHandle flight) {
  co_await flight;
}

}  // namespace

void TrophyVisualsRange::Describe(Fields<TrophyVisualsRange>& fields) {
  // The limit itself is outside the range: with a limit of 10, nine trophies belong to it and ten
  // do not.
  fields("trophyCountLimit", &TrophyVisualsRange::trophy_count_limit);
  fields("trophiesPerParticle", &TrophyVisualsRange::trophies_per_particle);
}

void RewardController::Describe(Fields<RewardController>& fields) {
  using Self = RewardController;
  fields("gachaViewModels", &Self::gacha_view_models_);
  fields("gachaPackRewardTemplate", &Self::gacha_pack_reward_template_);
  fields("gachaPackRevealPositionCurve", &Self::gacha_pack_reveal_position_curve_);
  fields("gachaPackRevealScaleCurve", &Self::gacha_pack_reveal_scale_curve_);
  fields("gachaPackPositionCurve", &Self::gacha_pack_position_curve_);
  fields("gachaPackScaleCurve", &Self::gacha_pack_scale_curve_);
  fields("gachaPackStartPosition", &Self::gacha_pack_start_position_);
  fields("gachaPackRevealPosition", &Self::gacha_pack_reveal_position_);
  fields("gachaPackLandedRatio", &Self::gacha_pack_landed_ratio_)("gachaPackDelay", &Self::gacha_pack_delay_);

  fields("killPackViewModels", &Self::kill_pack_view_models_);
  fields("battlepassProgressWidgetViewModels", &Self::battlepass_progress_widget_view_models_);
  fields("killsRewardTemplate", &Self::kills_reward_template_);
  fields("killsPositionCurve", &Self::kills_position_curve_)("killsScaleCurve", &Self::kills_scale_curve_);
  fields("killsAlphaCurve", &Self::kills_alpha_curve_)("killsStartPosition", &Self::kills_start_position_);
  fields("killsEndPosition", &Self::kills_end_position_);
  fields("battlepassXpEndPosition", &Self::battlepass_xp_end_position_)("killsDelay", &Self::kills_delay_);

  fields("seasonSummaryViewModel", &Self::season_summary_view_model_);
  fields("tamsicSeasonSummaryViewModel", &Self::tamsic_season_summary_view_model_);
  fields("trophyRewardTemplate", &Self::trophy_reward_template_);
  fields("tamsicTrophyRewardTemplate", &Self::tamsic_trophy_reward_template_);
  fields("trophyStartPosition", &Self::trophy_start_position_)("trophyEndPosition", &Self::trophy_end_position_);
  fields("tamsicTrophyStartPosition", &Self::tamsic_trophy_start_position_);
  fields("tamsicTrophyEndPosition", &Self::tamsic_trophy_end_position_);
  fields("trophyCountToDisplayRatioMapping", &Self::trophy_count_to_display_ratio_mapping_);
  fields("trophySpawnDelay", &Self::trophy_spawn_delay_)("landingTemplate", &Self::landing_template_);
}

void RewardController::OnInitialise() {
  gacha_->SetBattleRewardHandlers(
      {.award_gacha_pack = [this](std::string id, int slot) { return Play(AwardGachaPackReward(std::move(id), slot)); },
       .award_kills = [this](int kills) { return Play(AwardKillsReward(kills)); },
       .award_battlepass_xp = [this](int xp) { return Play(AwardBattlepassXp(xp)); }});
  live_events_->SetTrophiesAwardedHandler([this](const auto& event) { return Play(AwardTrophies(event)); });
  live_events_->SetTrophiesRemovedHandler([this](const auto& event) { return Play(RemoveTrophies(event)); });
  repository_->PlayerProfile().Subscribe([this] { has_new_profile_ = true; }).AddTo(Lifetime());
}

void RewardController::OnDestroy() {
  // Flights and handlers capture this, so both must go before the object does.
  flights_.StopAll();
  gacha_->SetBattleRewardHandlers({});
  live_events_->SetTrophiesAwardedHandler(nullptr);
  live_events_->SetTrophiesRemovedHandler(nullptr);
}

// By now all views have heard what the profile changes for them.
void RewardController::OnUpdate() {
  // The flag is cleared as it is read, so several profiles within a frame end the previews once.
  if (std::exchange(has_new_profile_, false)) previews_.End();
}

// --- All flights

Routine RewardController::Play(Routine flight) {
  // The flight itself runs in flights_, where StopAll() reaches it. The caller gets a second
  // routine that holds only the handle and does not touch this object.
  return WaitForEnd(flights_.Start(std::move(flight)));
}

// Neither on another tab, nor while a dialog lies over the menu.
bool RewardController::IsInView() const {
  const Canvas* const canvas = Object().FindAbove<Canvas>();
  if (!canvas || !canvas->Root().IsActiveAndEnabled() || !IsActiveAndEnabled()) return false;
  const SceneObject& screen = canvas->Root().Object();
  // The position is brought into the space of the root canvas first, as its rectangle is measured
  // there. A page scrolled off the screen lies outside.
  return screen.GetRect().Contains(screen.WorldToLocal(Object().WorldPosition()).Flat());
}

bool RewardController::IsFlying(const Ref<UIPathFollower>& flyer, float end_ratio) const {
  // Going out of view counts as arrival, so that loops waiting for a flyer do not wait on an
  // unseen one.
  return IsInView() && UIPathFollower::IsOnItsWay(flyer, end_ratio);
}

// The view is checked anew in each frame. As soon as it is lost, the loop ends and LandAll()
// counts what is flying or still waiting, so the counters get the same sum as if all had been
// seen.
Routine RewardController::Fly(Shared<Flock> flock) {
  while (IsInView() && flock->Move(clock_->Time(ClockKind::Game))) co_await NextFrame();
  flock->LandAll();
}

UIPathFollower* RewardController::Launch(const Shared<const Template>& original, const SceneObject& start,
                                         SceneObject& end) {
  const Vec3 from = start.WorldPosition();
  UIPathFollower* const flyer =
      original ? UIPathFollower::SpawnTemplate(*original, Object(), from, from, /*destroy_on_complete=*/true) : nullptr;
  if (!flyer) return nullptr;
  // It was spawned with its start as its target too; this gives it the real one.
  flyer->AimAt(end);
  // LaunchTrophy() passes the counter as both start and end for a lost trophy. Nothing arrives
  // there, so the flash is left out.
  const bool falls_out = &start == &end;
  flyer->on_pre_destroy += [this, flyer, falls_out] {
    audio_->TriggerEvent("ui_skullsmall_land");
    if (!falls_out) Flash(flyer->Object().WorldPosition());
  };
  audio_->TriggerEvent("ui_skullsmall_start");
  return flyer;
}

void RewardController::Flash(Vec3 position) {
  if (landing_template_) Object().AddCopy(*landing_template_, {.world_position = position}).DestroyAfter(life_of_flash);
}

// --- Packs

// Without a pack, there was no room for it.
Routine RewardController::AwardGachaPackReward(std::string pack_id, int slot_index) {
  // With no slot for this index, or one that is not set, the routine ends at once, without the
  // pause at its end.
  const Ref<GachaSlotViewModel>* const slot = At(gacha_view_models_, slot_index);
  if (!slot || !*slot) co_return;
  const Ref<UIPathFollower> pack = LaunchPack(pack_id);
  co_await Reveal(pack, pack_id.empty());
  if (pack_id.empty()) {
    pack->Object().Destroy();
  } else {
    // The routine takes the id by value and owns it across each wait, and passes copies on to the
    // routines it waits for.
    co_await FlyIntoSlot(pack, *slot, pack_id);
  }
  // Holds back whoever waits for this routine, so that the next step does not follow on the heels
  // of the pack.
  co_await WaitFor(FromSeconds(gacha_pack_delay_), ClockKind::Game);
}

Ref<UIPathFollower> RewardController::LaunchPack(const std::string& pack_id) {
  if (!gacha_pack_reward_template_ || !IsInView()) return {};
  // It must outlast its first path, since Reveal() still needs it at the end of it.
  // AwardGachaPackReward() or FlyIntoSlot() sees to its end.
  const Ref pack =
      UIPathFollower::SpawnTemplate(*gacha_pack_reward_template_, Object(), gacha_pack_start_position_->WorldPosition(),
                                    gacha_pack_reveal_position_->WorldPosition(),
                                    /*destroy_on_complete=*/false);
  pack->SetCurves(gacha_pack_reveal_position_curve_, gacha_pack_reveal_scale_curve_, {});
  Ref(pack->Object().GetComponent<GachaPackAwardViewModel>())->SetImage(pack_id);
  audio_->TriggerEvent("ui_skulllarge_start");
  return pack;
}

Routine RewardController::Reveal(Ref<UIPathFollower> pack, bool is_missed) {
  // A ratio of 1 means the whole way to the place of the reveal.
  co_await Until([&] { return !IsFlying(pack, 1); });
  pack->Stop();
  const Ref view = pack->Object().GetComponent<GachaPackAwardViewModel>();
  bool has_shown_itself = !view;
  // Subscribed before the animation starts, so that its end cannot be missed. The subscription and
  // the flag it sets both live in this routine, and go together.
  const Subscription end = view->on_animation_finished.Add([&] { has_shown_itself = true; });
  is_missed ? view->DestroyPack() : view->TransformPack();
  // The other conditions keep the routine from waiting for ever on an animation that can no longer
  // report its end.
  co_await Until([&] { return has_shown_itself || !view || !view->IsActiveAndEnabled() || !IsInView(); });
}

Routine RewardController::FlyIntoSlot(Ref<UIPathFollower> pack, Ref<GachaSlotViewModel> slot, std::string pack_id) {
  if (pack && slot) {
    // The second path begins where the pack now is. This time the pack removes itself on arrival,
    // as nothing here needs it any more.
    pack->StartFollow(pack->Object().WorldPosition(), {}, /*destroy_on_complete=*/true);
    pack->SetCurves(gacha_pack_position_curve_, gacha_pack_scale_curve_, {});
    pack->AimAt(slot->AwardPosition());
    audio_->TriggerEvent("ui_skulllarge_land");
  }
  // Goes on a little before the end: with the default ratio of 0.9, the slot is filled while the
  // pack still flies the last tenth.
  co_await Until([&] { return !IsFlying(pack, gacha_pack_landed_ratio_); });
  // Out of view, the wait may have ended early, so the pack is taken away rather than left to fly
  // on.
  if (!IsInView()) pack->Object().Destroy();
  // Replaces the whole content of the copied model, so fields other than these two fall back to
  // their defaults.
  previews_.Show(slot, [&](GachaSlotModel& model) { model = {.state = GachaSlotState::Awarded, .pack_id = pack_id}; });
}

// --- Skulls

Routine RewardController::AwardKillsReward(int num_kills) {
  // One pack that is not unlocked keeps all skulls from flying. With no packs in the list, the
  // check passes.
  return std::ranges::all_of(kill_pack_view_models_, IsReady) ? SendSkulls(num_kills, &kills_end_position_) : Routine();
}

Routine RewardController::AwardBattlepassXp(int num_xp) {
  return SendSkulls(num_xp, &battlepass_xp_end_position_);
}

// Where there are too many, each of them counts for several.
Routine RewardController::SendSkulls(int count, const std::vector<Ref<SceneObject>>* ends) {
  if (count <= 0 || !FirstShown(*ends)) return {};
  // The count is at least 1 here, so the division in the land function is defined.
  const int skulls = std::min(count, most_flyers);
  const auto launch = [=, this] {
    // Looked up again for each skull, as places can be hidden or shown meanwhile. Null ends the
    // sending.
    SceneObject* const end = FirstShown(*ends);
    UIPathFollower* const skull = end ? Launch(kills_reward_template_, *kills_start_position_, *end) : nullptr;
    if (skull) skull->SetCurves(kills_position_curve_, kills_scale_curve_, kills_alpha_curve_);
    return skull;
  };
  const auto land = [=, this, landed = std::int64_t()]() mutable {
    // Each skull brings the difference between two rounded shares, so the sum is exact. For a
    // count of 100 and 30 skulls, the shares are 3, 6 and 10 after the first three, which bring 3,
    // 3 and 4 points; after the last, the share is 100. The product is taken in 64 bits.
    const std::int64_t before = count * landed++ / skulls;
    LandSkull(static_cast<int>(count * landed / skulls - before));
  };
  return Fly(std::make_shared<Flock>(skulls, FromSeconds(kills_delay_), launch, land));
}

// Whatever counts them in sight goes on by as much.
void RewardController::LandSkull(int points) {
  for (const Ref<KillPackViewModel>& pack : kill_pack_view_models_) {
    // Hidden views are passed over and keep the model they have.
    if (!pack->Object().IsActiveInHierarchy()) continue;
    // The first landing makes a copy of the model, and later ones add to that same copy, so the
    // points pile up until the previews end.
    previews_.Show(pack, [points](KillPackModel& model) { model.player_kills += points; });
  }
  for (const Ref<BattlepassProgressWidgetViewModel>& widget : battlepass_progress_widget_view_models_) {
    if (!widget->Object().IsActiveInHierarchy()) continue;
    previews_.Show(widget, [points](BattlepassProgressWidgetModel& model) { model.current_progress += points; });
  }
}

// --- Trophies

// They change the count by what one of them stands for, and at most to where the event leads. The rest comes with the
// next profile.
Routine RewardController::ChangeTrophies(Shared<const TrophiesAwardedEvent> event) {
  const Ref<SeasonSummaryViewModel> tile =
      event->is_tamsic ? tamsic_season_summary_view_model_ : season_summary_view_model_;
  if (!tile->Model()) return {};
  // Two different numbers of the event are used: trophy_delta decides how many fly and which way,
  // trophy_score_delta where the count ends. The end is fixed now, before any landing changes the
  // count.
  const std::int64_t change = event->trophy_delta,
                     total = std::int64_t{tile->Model()->trophy_count} + event->trophy_score_delta;
  const std::int64_t each = TrophiesPerParticle(std::abs(change));
  // A ratio of zero or less in the configuration sends none, which also avoids a division by zero.
  // With 27 trophies at 5 each, five fly and show 25; the other 2 come with the profile.
  const std::int64_t particles = each > 0 ? std::min<std::int64_t>(std::abs(change) / each, most_flyers) : 0;
  const auto land = [=, this] {
    previews_.Show(tile, [=](SeasonSummaryModel& season) {
      const std::int64_t count = season.trophy_count;
      // The bound also holds if the profile comes midway: a count that is already at its total
      // stays there when the remaining trophies land.
      season.trophy_count = NearestInt(change > 0 ? std::min(total, count + each) : std::max(total, count - each));
    });
  };
  // Captures the shared event, which keeps it alive until the last launch.
  const auto launch = [=, this] { return LaunchTrophy(*event); };
  return Fly(std::make_shared<Flock>(static_cast<int>(particles), FromSeconds(trophy_spawn_delay_), launch, land));
}

std::int64_t RewardController::TrophiesPerParticle(std::int64_t count) const {
  // The first match wins, so the ranges must stand in order of rising limits. With limits 10 and
  // 50 for ratios 1 and 5, a count of 9 gives 1, and 10 gives 5. A count of 50 is beyond both and
  // gives 1 again.
  const auto range = std::ranges::find_if(trophy_count_to_display_ratio_mapping_,
                                          [count](const auto& range) { return count < range.trophy_count_limit; });
  return range == trophy_count_to_display_ratio_mapping_.end() ? 1 : range->trophies_per_particle;
}

// Those that are lost drop out of the counter.
UIPathFollower* RewardController::LaunchTrophy(const TrophiesAwardedEvent& event) {
  const bool is_loss = event.trophy_delta <= 0;
  const Ref<SceneObject>& end = event.is_tamsic ? tamsic_trophy_end_position_ : trophy_end_position_;
  const Ref<SceneObject>& start = event.is_tamsic ? tamsic_trophy_start_position_ : trophy_start_position_;
  const Shared<const Template>& original = event.is_tamsic ? tamsic_trophy_reward_template_ : trophy_reward_template_;
  // Null makes the flock drop all that has not set off, so a counter that is hidden midway gets no
  // more trophies.
  if (!end->IsActiveInHierarchy()) return nullptr;
  UIPathFollower* const trophy = Launch(original, is_loss ? *end : *start, *end);
  if (trophy) Ref(trophy->Object().GetComponent<TrophyRewardViewModel>())->SetReward(event.trophy_faction, is_loss);
  return trophy;
}

}  // namespace OrvikGames::Tamsic
