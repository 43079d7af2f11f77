/*
 * Runs a state machine whose states may each play a clip. Advance takes at most one due transition
 * per call and then moves the clip on; when that ends, the state's next one follows or a loop
 * starts again. Triggers and other values are parameters kept by hash. The current state is a
 * pointer into states_, which has to stay alive and unchanged meanwhile.
 */
#include "engine/animation/animator.h"

#include <algorithm>
#include <functional>

#include "engine/scene/scene_object.h"

#include "clip_run.h"

namespace OrvikGames::Tamsic {

// The standard promises equal hashes only within one run of the program, so they must not be
// stored.
int Animator::Hash(std::string_view parameter) {
  return static_cast<int>(std::hash<std::string_view>()(parameter));
}

void Animator::Describe(Fields<Animator>& fields) {
  fields("states", &Animator::states_);
}

void Animator::Declare(ComponentRules& rules) {
  rules.OnlyOne<Animator>();
  rules.Operation("SetTrigger", &Animator::SetTrigger).Operation("ResetTrigger", &Animator::ResetTrigger);
  rules.Operation("PlayState", &Animator::Play);
}

double Animator::Get(Parameter parameter) const {
  const auto value = parameters_.find(parameter.hash);
  // A parameter that was never set reads as 0.
  return value == parameters_.end() ? 0 : value->second;
}

std::string_view Animator::StateName() const {
  return state_ ? state_->name : std::string_view();
}

float Animator::StateLength() const {
  const auto clip = StateClip();
  // A clip of length 3 at speed 1.5 takes 2.
  return clip ? clip->length / clip->speed : 0;
}

bool Animator::Play(std::string_view name) {
  const AnimatorStates::State* const state = states_ ? states_->Find(name) : nullptr;
  if (state) Enter(*state);
  return state != nullptr;
}

void Animator::Rebind() {
  parameters_.clear();
  state_ = nullptr;
  run_.reset();
  if (IsActiveAndEnabled()) OnEnable();
}

void Animator::OnEnable() {
  if (run_) return JoinFrames();
  // Without a noted state the first in the list is the start, so the list must not be empty.
  if (states_) Enter(state_ ? *state_ : states_->states.front());
}

void Animator::OnDisable() {
  // Disabling only the component keeps state, run and parameters; when the object is inactive, all
  // three are dropped.
  if (!Object().IsActiveInHierarchy()) Rebind();
}

void Animator::Enter(const AnimatorStates::State& state) {
  state_ = &state;
  run_.reset();
  // While disabled, only the state is noted; OnEnable enters it again and begins its clip.
  if (!IsActiveAndEnabled()) return;
  // Done even for a state without a clip, since Advance must go on looking for transitions.
  JoinFrames();
  if (state.clip) Begin(state.clip);
}

const AnimatorStates::Transition* Animator::FindDue() const {
  const auto is_due = [&](const AnimatorStates::Transition& transition) {
    const auto holds = [&](const auto& condition) { return condition.HoldsFor(Get(condition.parameter)); };
    return transition.LeadsFrom(*state_) && (transition.on.empty() || GetBool(transition.on)) &&
           std::ranges::all_of(transition.when, holds);
  };
  // The first match wins, so the order of the transitions is their priority.
  const auto due = std::ranges::find_if(states_->transitions, is_due);
  return due == states_->transitions.end() ? nullptr : &*due;
}

void Animator::Advance(double seconds) {
  if (!HasMoreToDo()) return;
  if (const AnimatorStates::Transition* const due = FindDue()) {
    // Using up the trigger keeps it from setting off another transition at the next call.
    if (!due->on.empty()) ResetTrigger(due->on);
    Enter(*states_->Find(due->to));
    // The new state begins at its start, without this frame's time.
    seconds = 0;
  }
  while (run_ && !run_->IsOver() && ClipRun::Advance(run_, seconds)) {
    const AnimatorStates::State* const next = states_->Find(state_->next);
    // A next state goes before looping, so a looping clip with one plays only once.
    if (next) {
      Enter(*next);
    } else if (run_->GetClip()->loop) {
      run_->Restart();
    }
  }
}

void Animator::Verify(IMistakes& mistakes) const {
  if (!states_) return;
  for (const AnimatorStates::State& state : states_->states) VerifyClip(state.clip, mistakes);
}

void Animator::ExpectEvent(IMistakes& mistakes, std::string_view call) const {
  const auto has_event = [&](const AnimatorStates::State& state) {
    return state.clip && std::ranges::count(state.clip->events, call, &Clip::Cue::call) > 0;
  };
  if (states_ && std::ranges::any_of(states_->states, has_event)) return;
  mistakes.Add(Format("No clip of '{0}' calls '{1}', which is waited for.", Object().Name(), call));
}

}  // namespace OrvikGames::Tamsic
