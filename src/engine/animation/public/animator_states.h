#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// The states of an animator, and the ways between them. It begins in the first one.
//
//   <AnimatorStates>
//     <state name="Idle"/>
//     <state name="Attack" clip="clips/attack" next="Idle"/>
//     <state name="Back" clip="clips/turnOver"/>
//     <transition on="BeginAttack" to="Attack"/>
//     <transition from="Idle" when="isFlipped, side > 1" to="Back"/>
//   </AnimatorStates>
struct AnimatorStates final : DataAsset<AnimatorStates> {
  struct State {
    std::string name;
    // None leaves the pose as it is.
    Shared<const Clip> clip;
    // Follows when the clip has ended. Without one, the clip goes round if it loops, or its last pose is held.
    std::string next;

    static void Describe(Fields<State>& fields);
  };
  // What holds of a parameter: "isFlipped", "!isFlipped", "side = 2", "side < 2" or "side > 2".
  struct Condition {
    std::string parameter;
    char sign = '=';
    float value = 0;

    bool operator==(const Condition&) const = default;
    bool HoldsFor(double actual) const;
  };
  // Is taken as soon as its trigger is set, if it has one, and all of its conditions hold.
  struct Transition {
    // Any state, if it names none.
    std::vector<std::string> from;
    std::string on;
    std::vector<Condition> when;
    std::string to;

    bool LeadsFrom(const State& state) const;

    static void Describe(Fields<Transition>& fields);
  };

  std::vector<State> states;
  // The first that can be taken is.
  std::vector<Transition> transitions;

  // Null if there is none.
  const State* Find(std::string_view name) const;

  static void Describe(Fields<AnimatorStates>& fields);
  void Complete();
};

template <>
struct TextForm<AnimatorStates::Condition> {
  static AnimatorStates::Condition Parse(std::string_view text);
  static std::string ToText(const AnimatorStates::Condition& condition);
};

}  // namespace OrvikGames::Tamsic
