/*
 * Builds the top bar's model from card data and profile, and flies experience rewards into a bar.
 * Each model carries a callback by which a bar registers its flight; XPRewardAnimStart picks one
 * of these, launches the badge, waits for it and counts the bar up. MakeModel and CountUp share
 * current_rank_progress_: the first sets it to the profile's value, the second adds rewards to it.
 */
#include "top_bar_service.h"

#include <algorithm>
#include <cstdint>

#include "api/records/card_data.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/text/whole_numbers.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/types/constants.h"
#include "foundation/types/enums.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"
#include "ui/controls/ui_path_follower.h"

#include "xp_reward_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr float landing_ratio = 0.95f;

// Null if there is nothing to see.
UIPathFollower* Launch(const XPRewardHandler& flight, int xp_reward) {
  if (xp_reward == 0 || !flight.reward_template || !flight.start->IsActiveInHierarchy()) return nullptr;
  const Vec3 start = flight.start->WorldPosition(), target = flight.target->WorldPosition();
  // The target takes its depth from the start, so the badge keeps its z: from (0, 0, 5) towards
  // (3, 4, 9) it flies to (3, 4, 5).
  UIPathFollower* const badge =
      UIPathFollower::SpawnTemplate(*flight.reward_template, *flight.start, start, {target.x, target.y, start.z}, true);
  if (badge) Ref(badge->Object().GetComponent<XPRewardViewModel>())->SetReward(xp_reward);
  return badge;
}

}  // namespace

Observable<Shared<TopBarModel>> TopBarService::CreateTopBarModel() {
  const auto unlock_rank = [](const Shared<const CardData>& cards) { return cards->consts.honour_ranks_unlock_rank; };
  const auto make = [this](int honour_rank_unlock, const Shared<const PlayerProfile>& profile) {
    return MakeModel(honour_rank_unlock, *profile);
  };
  // Nothing comes before both sources have a value. Card data that leaves the unlock rank as it
  // was makes no new model.
  return CombineLatest(repository_->CardData() | Map(unlock_rank) | Distinct(),
                       repository_->PlayerProfile() | Distinct(), make);
}

Shared<TopBarModel> TopBarService::MakeModel(int honour_rank_unlock, const PlayerProfile& profile) {
  // Replaces what CountUp has added since the last model, so rewards are not counted twice.
  current_rank_progress_ = profile.rank_progress;
  return std::make_shared<TopBarModel>(
      TopBarModel{.coins = profile.GetCurrency(CurrencyIds::coins),
                  .gems = profile.GetCurrency(CurrencyIds::gems),
                  .rank = profile.rank,
                  .rank_progress = profile.rank_progress,
                  .honour_rank_unlock = honour_rank_unlock,
                  .on_register_xp_handler = [this](const XPRewardHandler& handler) { Register(handler); }});
}

void TopBarService::Register(const XPRewardHandler& handler) {
  // A bar registers again with each model. Its old entry, known by the start object, goes, and the
  // new one at the end makes it the newest.
  std::erase_if(xp_reward_handlers_,
                [&](const XPRewardHandler& other) { return !other.start || other.start == handler.start; });
  xp_reward_handlers_.push_back(handler);
}

XPRewardHandler TopBarService::CurrentHandler() const {
  const auto is_shown = [](const XPRewardHandler& handler) { return handler.start->IsActiveInHierarchy(); };
  const auto newest = std::find_if(xp_reward_handlers_.rbegin(), xp_reward_handlers_.rend(), is_shown);
  if (newest != xp_reward_handlers_.rend()) return *newest;
  return xp_reward_handlers_.empty() ? XPRewardHandler() : xp_reward_handlers_.back();
}

Routine TopBarService::XPRewardAnimStart(int xp_reward) {
  // A copy, since bars may register during the waits below and change the vector.
  const XPRewardHandler flight = CurrentHandler();
  if (!flight.start) co_return;
  metrics_->StopTimer(Metric::ObjectiveClaim);
  // Held as a Ref because the badge can be destroyed during the wait.
  const Ref<UIPathFollower> badge = Launch(flight, xp_reward);
  if (!badge) co_return;
  audio_->TriggerEvent("ui_skulllarge_start");
  co_await Until([&badge] { return !UIPathFollower::IsOnItsWay(badge, landing_ratio); });

  // What was held up is not to fly on when the menu is shown again.
  if (badge && badge->Ratio() < landing_ratio) badge->Object().Destroy();
  // Counts up even if the flight was cut short; only the sound and the last wait need the bar to
  // be shown.
  const float seconds = CountUp(flight.stat_bar, xp_reward);
  if (!flight.start->IsActiveInHierarchy()) co_return;
  audio_->TriggerEvent("ui_skulllarge_land");
  co_await WaitFor(FromSeconds(seconds), ClockKind::Game);
}

// One profile can bring experience several times, and the next model comes only after all of them.
float TopBarService::CountUp(const Ref<StatBarViewModel>& bar, int xp_reward) {
  auto& [progress, required] = current_rank_progress_;
  // The sum is made in 64 bits, so it cannot overflow an int. At 80 of 100, two rewards of 15 give
  // 95, then 100: the excess does not run into the next rank.
  progress = Clamp(NearestInt(std::int64_t{progress} + xp_reward), 0, required);
  return bar->SetProgress(progress, required);
}

}  // namespace OrvikGames::Tamsic
