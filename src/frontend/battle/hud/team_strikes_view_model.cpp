/*
 * Shows a team's strikes as a row of pooled markers, the first of them active. SetModel fits the
 * row to the limit, sets the markers and remembers the model. TransitionToModel compares against
 * that remembered model and, if the number of strikes differs, wraps SetModel in a show and a hide
 * clip.
 */
#include "frontend/battle/hud/team_strikes_view_model.h"

#include "engine/animation/animation.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic {
namespace {

// Whatever the server says.
constexpr int max_strikes = 10;

}  // namespace

void TeamStrikesViewModel::Describe(Fields<TeamStrikesViewModel>& fields) {
  using Self = TeamStrikesViewModel;
  fields("strikeLayout", &Self::strike_layout_)("animationComponent", &Self::animation_component_);
  fields("showAnimation", &Self::show_animation_)("hideAnimation", &Self::hide_animation_);
}

void TeamStrikesViewModel::SetModel(const TeamStrikesModel& model) {
  UpdateSpawnedStrikes(model.strike_limit);
  for (int i = 0; i < std::ssize(spawned_strikes_); ++i) {
    spawned_strikes_[i]->SetStrikeActive(i < model.strikes, /*instant=*/false);
  }
  // Stored last, because UpdateSpawnedStrikes draws new markers in the old state, from which the
  // loop above moves them to the new one.
  model_ = model;
}

Routine TeamStrikesViewModel::TransitionToModel(TeamStrikesModel new_model) {
  // Has to be worked out before SetModel overwrites model_.
  const bool is_news = new_model.strikes != model_.strikes;
  UpdateSpawnedStrikes(new_model.strike_limit);
  if (is_news) co_await Play(show_animation_);
  SetModel(new_model);
  if (is_news) co_await Play(hide_animation_);
}

Routine TeamStrikesViewModel::Play(Shared<const Clip> clip) {
  if (!clip || !animation_component_) co_return;
  animation_component_->PlayClip(clip);
  co_await WaitFor(FromSeconds(clip->length), ClockKind::Game);
}

void TeamStrikesViewModel::UpdateSpawnedStrikes(int strike_limit) {
  // A limit of 12 gives 10 markers and a limit of -1 gives none.
  const int count = Clamp(strike_limit, 0, max_strikes);
  if (std::ssize(spawned_strikes_) == count) return;
  TakeBack(/*immediate=*/false);
  for (int i = 0; i < count; ++i) {
    StrikeViewModel& strike = strike_view_model_pool_->Spawn();
    strike.Object().SetParent(*strike_layout_);
    strike.Object().SetSiblingIndex(static_cast<std::size_t>(i));
    strike.SetStrikeActive(i < model_.strikes, /*instant=*/true);
    spawned_strikes_.emplace_back(strike);
  }
}

void TeamStrikesViewModel::TakeBack(bool immediate) {
  // The exchange empties the member first, so it holds no markers that have gone back to the pool.
  for (const Ref<StrikeViewModel>& strike : std::exchange(spawned_strikes_, {})) {
    if (strike) strike_view_model_pool_->QueueDespawn(strike, immediate);
  }
}

}  // namespace OrvikGames::Tamsic
