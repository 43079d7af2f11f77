#pragma once

#include <type_traits>
#include <vector>

#include "engine/records/enum_names.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Animation;
struct Clip;

// Drives the Animation beside it by states instead of clips. Its entries stand in the order of the control's enum,
// from 1 on:
//
//   <StateAnimation defaultState="1" defaultStateOnEnable="true">
//     <animStates clips="clips/dialogIn"/>
//     <animStates clips="clips/dialogOut" onlyFromStates="1"/>
//   </StateAnimation>
class StateAnimation final : public Component {
 public:
  // A value of one of the enums of state_animations.h, or its number.
  struct State {
    State(int number) : number(number) {}
    template <class Enum, class = std::enable_if_t<std::is_enum_v<Enum>>>
    State(Enum value) : number(static_cast<int>(value)) {}

    int number;
  };

  enum class QueueMode { CompleteOthers = 0, PlayNow = 2 };

  struct AnimState {
    // One after the other. Without any, the state cannot be set.
    std::vector<Shared<const Clip>> clips;
    QueueMode queue_mode = QueueMode::PlayNow;
    // A bit for each entry that it may follow, the lowest for the first. Without any, it may always be set.
    int only_from_states = 0;
    // Follows by itself.
    int next_state = 0;

    static void Describe(Fields<AnimState>& fields);
  };

  static void Describe(Fields<StateAnimation>& fields);
  static void Declare(ComponentRules& rules);

  // Plays the state, and those that follow it. With `force` it restarts the present one too, asks no entry what it may
  // follow, and lets each interrupt the one before.
  void SetAnimationState(State state, bool force = false);
  // Jumps to where that would end. A clip that loops plays.
  void SetAnimationStateInstant(State state, bool force = false);
  void ClearAnimationState();
  // Whether a clip that does not loop plays or waits its turn; never while hidden.
  bool IsStateInProgress() const;

 private:
  static constexpr int none = -1;

  void OnEnable() override;
  void OnStart() override;

  void SetChain(int state, bool force, void (StateAnimation::*set)(const AnimState&, bool force));
  bool CanSetState(int index, bool force) const;
  void Play(const AnimState& state, bool force);
  void JumpToEnd(const AnimState& state, bool force);
  Ref<Animation> Player() const;

  std::vector<AnimState> anim_states_;
  int default_state_ = 0;
  bool default_state_on_enable_ = false, default_state_on_start_ = false;
  // Its place among the entries.
  int current_state_ = none;
};

void Describe(EnumNames<StateAnimation::QueueMode>& names);

}  // namespace OrvikGames::Tamsic
