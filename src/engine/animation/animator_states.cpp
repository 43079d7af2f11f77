/*
 * Turns the text of conditions into tests on numbers, and holds the rules for a usable set of
 * states. Parse() picks a sign and a value, which HoldsFor() applies to what a parameter is at the
 * time. LeadsFrom() judges the source state alone, without trigger or conditions. Complete()
 * throws at the first state name that is not found.
 */
#include "engine/animation/animator_states.h"

#include <algorithm>
#include <stdexcept>

#include "engine/records/name_matching.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {

using Condition = AnimatorStates::Condition;

// A bare name is a test against 0: "isFlipped" becomes '!' with 0, "!isFlipped" becomes '=' with
// 0. "side > 1" is split at its sign into "side", '>' and 1.
Condition TextForm<Condition>::Parse(std::string_view text) {
  if (text.starts_with('!')) return {std::string(text.substr(1)), '=', 0};
  const std::size_t sign = text.find_first_of("!=<>");
  if (sign == text.npos) return {std::string(text), '!', 0};
  return {std::string(Trim(text.substr(0, sign))), text[sign],
          TextForm<Numbers>::Parse(text.substr(sign + 1)).As<float>()};
}

std::string TextForm<Condition>::ToText(const Condition& condition) {
  return Format("{0} {1} {2}", condition.parameter, condition.sign, condition.value);
}

bool Condition::HoldsFor(double actual) const {
  if (sign == '<') return actual < value;
  if (sign == '>') return actual > value;
  // Serves '=' and '!' alike: with 2 against 2 it is true for '=' and false for '!'.
  return (actual == value) == (sign == '=');
}

void AnimatorStates::State::Describe(Fields<State>& fields) {
  fields("name", &State::name)("clip", &State::clip)("next", &State::next);
}

void AnimatorStates::Transition::Describe(Fields<Transition>& fields) {
  fields("from", &Transition::from)("on", &Transition::on)("when", &Transition::when)("to", &Transition::to);
}

void AnimatorStates::Describe(Fields<AnimatorStates>& fields) {
  fields("state", &AnimatorStates::states)("transition", &AnimatorStates::transitions);
}

bool AnimatorStates::Transition::LeadsFrom(const State& state) const {
  // A way from any state that has no trigger leaves out its own target, or it could be taken again
  // and again while its conditions hold.
  return from.empty() ? state.name != to || !on.empty() : std::ranges::find(from, state.name) != from.end();
}

const AnimatorStates::State* AnimatorStates::Find(std::string_view name) const {
  const auto state = std::ranges::find(states, name, &State::name);
  // Points into `states`, so it is good only until that vector changes.
  return state == states.end() ? nullptr : &*state;
}

void AnimatorStates::Complete() {
  if (states.empty()) throw std::invalid_argument("There must be a state.");
  const auto require = [&](const std::string& name) {
    std::vector<std::string_view> names;
    for (const State& state : states) names.push_back(state.name);
    if (!Find(name)) throw std::invalid_argument(UnknownName("state", name, names));
  };
  for (const State& state : states) {
    if (state.next.empty()) continue;
    require(state.next);
    // States that follow each other without taking time would never come to an end.
    if (!state.clip || state.clip->IsPose()) {
      throw std::invalid_argument(Format("Nothing can follow '{0}', which takes no time.", state.name));
    }
  }
  for (const Transition& transition : transitions) {
    std::ranges::for_each(transition.from, require);
    require(transition.to);
  }
}

}  // namespace OrvikGames::Tamsic
