/*
 * Turns the objective slots of the latest player profile into streams for the screen and the
 * badge, and presses on a slot into backend requests. The badge, the unseen flag, the screen model
 * and the timing of the next profile fetch all derive from ObjectiveSlots(). A press goes the
 * other way: it is checked against the slot's model, sent through requests_, and held open by
 * Settle until a profile has come.
 */
#include "game_objectives_service.h"

#include <algorithm>
#include <functional>
#include <optional>

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/look_until.h"
#include "foundation/requests/request_operators.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/store/packs/gacha_models.h"
#include "game/state/game_state_repository.h"
#include "game/state/next_profile.h"
#include "platform/i_metrics_service.h"

#include "objectives_models.h"

namespace OrvikGames::Tamsic {
namespace {

bool IsUnseen(const ObjectiveSlot& slot) {
  return slot.objective && slot.objective->seen == false;
}

// An empty slot is news once its arrival time has passed, and never without such a time. A filled
// one is news while unseen or complete: once seen, 3 of 5 is no news, but 5 of 5 still is.
bool IsNews(const ObjectiveSlot& slot, Instant now) {
  if (!slot.objective) return slot.next_objective_time && *slot.next_objective_time <= now;
  return IsUnseen(slot) || slot.objective->current_amount >= slot.objective->amount_needed;
}

// When the next empty slot is filled. None if there is none to wait for.
std::optional<Instant> NextArrival(const std::vector<ObjectiveSlot>& slots, Instant now) {
  std::optional<Instant> next;
  for (const ObjectiveSlot& slot : slots) {
    // An empty optional compares as less than any moment, so a slot without a time is skipped here
    // too, and the dereference below always finds a value.
    if (slot.objective || slot.next_objective_time <= now) continue;
    // Greatest() stands for "none yet": with arrivals at 12:00 and 10:00, next becomes 12:00 and
    // then 10:00.
    next = std::min(*slot.next_objective_time, next.value_or(Instant::Greatest()));
  }
  return next;
}

Observable<bool> IsOffered(const Observable<Shared<FreePackModel>>& pack) {
  return pack | Map([](const Shared<FreePackModel>& model) { return model->enabled; }) | Distinct();
}

}  // namespace

void GameObjectivesService::OnInitialise() {
  const auto fetch_next = [this](const std::vector<ObjectiveSlot>& slots) {
    next_profile_->FetchAt(NextArrival(slots, clock_->Now()));
  };
  ObjectiveSlots().Subscribe(fetch_next).AddTo(subscriptions_);
}

Observable<std::vector<ObjectiveSlot>> GameObjectivesService::ObjectiveSlots() const {
  return repository_->LatestPlayerProfile() |
         Map([](const Shared<const PlayerProfile>& profile) { return profile->objective_slots; });
}

// Time alone makes news, too, and the next profile may be late.
Observable<bool> GameObjectivesService::ObjectiveBadgeText() const {
  const auto follow = [this](const std::vector<ObjectiveSlot>& slots) {
    // Copies the slots, since it runs after follow has returned. The clock is read at each look; a
    // time taken once would never let an arrival become news.
    const auto has_news = [=, this](Unit) {
      return std::ranges::any_of(slots, [now = clock_->Now()](const ObjectiveSlot& slot) { return IsNews(slot, now); });
    };
    return LookUntil(NextArrival(slots, clock_->Now()).value_or(Instant()), *clock_) | Map(has_news);
  };
  // SwitchMap drops the looks at the old slots when new ones come, so outdated slots cannot change
  // the badge.
  return ObjectiveSlots() | SwitchMap(follow) | Distinct();
}

Observable<bool> GameObjectivesService::HasUnseen() const {
  const auto any = [](const std::vector<ObjectiveSlot>& slots) { return std::ranges::any_of(slots, IsUnseen); };
  return ObjectiveSlots() | Map(any) | Distinct();
}

Observable<Unit> GameObjectivesService::MarkObjectivesSeen() {
  // Deferred, so that each subscription sends a new request. The refresh has to follow the answer,
  // or it could fetch a profile that still has the old flags.
  return Defer([this] { return api_->SeenObjectives(); }) |
         FlatMap([this](Unit) { return repository_->RefreshPlayerProfile(); });
}

// --- The screen

Observable<Shared<ObjectivesScreenModel>> GameObjectivesService::GetObjectiveScreenViewModel() {
  const auto make = [this](const std::vector<ObjectiveSlot>& slots, bool has_free_pack) {
    const auto screen = std::make_shared<ObjectivesScreenModel>();
    for (const ObjectiveSlot& slot : slots) {
      // The size before the push is the index: 0 for the first slot, 1 for the second. Claim and
      // Refresh send it to the backend, so empty slots must keep their place in the list.
      screen->objective_slots.push_back(MakeModel(slot, static_cast<int>(screen->objective_slots.size())));
    }
    screen->hide_free_packs = !has_free_pack;
    return screen;
  };
  const Observable<bool> has_free_pack = CombineLatest(IsOffered(packs_->CreateFreePackModel()),
                                                       IsOffered(packs_->CreateAdFreePackModel()), std::logical_or());
  return CombineLatest(ObjectiveSlots(), has_free_pack | Distinct(), make);
}

Shared<ObjectiveSlotModel> GameObjectivesService::MakeModel(const ObjectiveSlot& slot, int index) {
  const auto model = std::make_shared<ObjectiveSlotModel>(
      ObjectiveSlotModel{.slot_index = index, .next_objective_time = slot.next_objective_time});
  if (const std::optional<Objective>& objective = slot.objective) {
    model->has_objective = true;
    model->asset_id = objective->asset_id;
    model->title = objective->title;
    model->description = objective->description;
    model->xp_reward = objective->xp_reward;
    model->target_amount = objective->amount_needed;
    model->current_amount = objective->current_amount;
  }
  // The delegate lives inside the model, so it holds a plain pointer; a shared one would make the
  // model own itself and never be freed.
  model->on_objective_slot_clicked = [this, slot = model.get()] { Press(*slot); };
  return model;
}

// Claiming comes first: a complete objective whose exchange is also due is claimed, not replaced.
// A press on a slot that is neither does nothing.
void GameObjectivesService::Press(const ObjectiveSlotModel& slot) {
  if (slot.IsClaimable()) {
    requests_->Send(Claim(slot.slot_index));
  } else if (slot.IsDue(clock_->Now())) {
    requests_->Send(Refresh(slot.slot_index));
  }
}

// The top bar stops the time when the experience takes off.
Observable<Unit> GameObjectivesService::Claim(int slot_index) {
  const auto claim = [=, this] {
    metrics_->StartTimer(Metric::ObjectiveClaim);
    return api_->ClaimObjective(slot_index);
  };
  // Applied outside Settle, so a failure while waiting for the profile cancels the timer as well.
  return Settle(Defer(claim)) | DoOnError([this](const auto&) { metrics_->CancelTimer(Metric::ObjectiveClaim); });
}

Observable<Unit> GameObjectivesService::Refresh(int slot_index) {
  return Settle(Defer([=, this] { return api_->RefreshObjectiveSlot(slot_index); }));
}

// The loading counter comes last in the chain and so spans both the request and the wait for the
// profile.
Observable<Unit> GameObjectivesService::Settle(const Observable<Unit>& request) {
  return request | FlatMap([this](Unit) { return requests_->AwaitProfile(); }) | UseLoadingCounter(*loading_);
}

}  // namespace OrvikGames::Tamsic
