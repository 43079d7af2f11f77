/*
 * Turns state numbers into clips on the Animation beside the component. Both setters go through
 * SetChain, which asks CanSetState about each link, hands the entry to Play or JumpToEnd, and then
 * follows next_state. Callers count states from 1, while current_state_ holds an index from 0, or
 * none; what may follow is judged by that one field.
 */
#include "foundation/views/state_animation.h"

#include <limits>

#include "engine/animation/animation.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<StateAnimation::QueueMode>& names) {
  names(StateAnimation::QueueMode::CompleteOthers, "CompleteOthers")(StateAnimation::QueueMode::PlayNow, "PlayNow");
}

void StateAnimation::AnimState::Describe(Fields<AnimState>& fields) {
  fields("clips", &AnimState::clips)("queueMode", &AnimState::queue_mode);
  fields("onlyFromStates", &AnimState::only_from_states)("nextState", &AnimState::next_state);
}

void StateAnimation::Describe(Fields<StateAnimation>& fields) {
  fields("animStates", &StateAnimation::anim_states_)("defaultState", &StateAnimation::default_state_);
  fields("defaultStateOnEnable", &StateAnimation::default_state_on_enable_);
  fields("defaultStateOnStart", &StateAnimation::default_state_on_start_);
}

void StateAnimation::Declare(ComponentRules& rules) {
  rules.Needs<Animation>();
}

void StateAnimation::OnEnable() {
  if (default_state_on_enable_) SetAnimationState(default_state_, true);
}

// Leaves alone a state that was set before the start, by OnEnable or by a caller.
void StateAnimation::OnStart() {
  if (default_state_on_start_ && current_state_ == none) SetAnimationState(default_state_, true);
}

void StateAnimation::SetAnimationState(State state, bool force) {
  SetChain(state.number, force, &StateAnimation::Play);
}

void StateAnimation::SetAnimationStateInstant(State state, bool force) {
  SetChain(state.number, force, &StateAnimation::JumpToEnd);
}

// With none as the present state, an entry that has only_from_states is refused until it is forced
// or another state has been set.
void StateAnimation::ClearAnimationState() {
  Player()->Stop();
  current_state_ = none;
}

bool StateAnimation::IsStateInProgress() const {
  return Player()->HasClipToFinish();
}

// Ends without an error at state 0, past the last entry or at a refused one. With three entries
// where 1 leads to 2 and 2 back to 1, setting 1 runs 1, 2, 1 and stops.
void StateAnimation::SetChain(int state, bool force, void (StateAnimation::*set)(const AnimState&, bool force)) {
  // A chain with more links than there are states goes round in a circle.
  for (std::size_t links = 0; links < anim_states_.size() && state > 0 && CanSetState(state - 1, force); ++links) {
    const AnimState& entry = anim_states_[static_cast<std::size_t>(state - 1)];
    (this->*set)(entry, force);
    // Must come after the call, since Play and JumpToEnd may reset it to none, and before the next
    // link, which is judged against it.
    current_state_ = state - 1;
    state = entry.next_state;
  }
}

bool StateAnimation::CanSetState(int index, bool force) const {
  // SetChain passes only states above 0, so the index is not negative.
  if (index >= std::ssize(anim_states_)) return false;
  const AnimState& entry = anim_states_[static_cast<std::size_t>(index)];
  // Holds even when forced: JumpToEnd takes the last clip without looking whether there is one.
  if (entry.clips.empty()) return false;
  if (force) return true;
  if (index == current_state_) return false;
  // With a 32-bit int, digits is 31, so indices 0 to 31 have a bit; a longer shift would be
  // undefined. For only_from_states 5, index 2 gives 5 >> 2 & 1 = 1 and may go on, while index 1
  // gives 0 and may not.
  const bool has_bit = current_state_ != none && current_state_ <= std::numeric_limits<int>::digits;
  return entry.only_from_states == 0 || (has_bit && (entry.only_from_states >> current_state_ & 1));
}

void StateAnimation::Play(const AnimState& state, bool force) {
  // An unforced CompleteOthers skips this, so its clips join those still waiting.
  if (state.queue_mode == QueueMode::PlayNow || force) ClearAnimationState();
  for (const Shared<const Clip>& clip : state.clips) {
    // A clip without length is applied at once instead of taking a place in the queue.
    clip->length > 0 ? Player()->QueueClip(clip) : Player()->Sample(*clip, 0);
  }
}

void StateAnimation::JumpToEnd(const AnimState& state, bool) {
  ClearAnimationState();
  const Shared<const Clip>& last = state.clips.back();
  // A looping clip has no end to jump to, so it is played instead.
  last->loop ? Player()->QueueClip(last) : Player()->Sample(*last, last->length);
}

Ref<Animation> StateAnimation::Player() const {
  return Object().GetComponent<Animation>();
}

}  // namespace OrvikGames::Tamsic
