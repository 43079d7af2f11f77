#pragma once

#include <concepts>
#include <string_view>
#include <unordered_map>

#include "engine/animation/animator_states.h"
#include "engine/animation/clip_player.h"

namespace OrvikGames::Tamsic {

// Plays the clip of the state that it is in, and goes to other states as its parameters say. Switched off, it waits in
// its state. Hiding it forgets the state and the parameters; those that are set while it is hidden, and the state that
// it is told to play, take effect when it is shown.
class Animator final : public ClipPlayer {
 public:
  // Goes by its name, or by the number that stands for this.
  struct Parameter {
    Parameter(int hash) : hash(hash) {}
    template <std::convertible_to<std::string_view> Name>
    Parameter(const Name& name) : Parameter(Hash(name)) {}

    int hash;
  };
  static int Hash(std::string_view parameter);

  static void Describe(Fields<Animator>& fields);
  static void Declare(ComponentRules& rules);

  // Whether it has any states. Without them, it only remembers its parameters.
  bool IsBound() const { return states_ != nullptr; }

  // A parameter that was never set is false or 0, whatever its kind.
  void SetBool(Parameter parameter, bool value) { parameters_[parameter.hash] = value; }
  void SetInt(Parameter parameter, int value) { parameters_[parameter.hash] = value; }
  void SetFloat(Parameter parameter, float value) { parameters_[parameter.hash] = value; }
  bool GetBool(Parameter parameter) const { return Get(parameter) != 0; }
  int GetInt(Parameter parameter) const { return static_cast<int>(Get(parameter)); }
  float GetFloat(Parameter parameter) const { return static_cast<float>(Get(parameter)); }
  // Stays set until it has led to another state, or is reset.
  void SetTrigger(Parameter parameter) { SetBool(parameter, true); }
  void ResetTrigger(Parameter parameter) { SetBool(parameter, false); }

  // Begins the state; its first pose is there at once. Returns whether it knows the state: if not, nothing changes.
  bool Play(std::string_view state);
  // Back to its first state, with no parameter set.
  void Rebind();
  // Moves it on at once; 0 seconds show what its parameters lead to.
  void Update(double seconds) { Advance(seconds); }

  // Of the state that it is in; empty without one.
  std::string_view StateName() const;
  Shared<const Clip> StateClip() const { return state_ ? state_->clip : nullptr; }
  // How many seconds one round of its clip takes.
  float StateLength() const;

  // For the Verify() of a view that waits for an event, and would wait for ever if no state's clip had it.
  void ExpectEvent(IMistakes& mistakes, std::string_view call) const;

 private:
  void OnEnable() override;
  void OnDisable() override;
  void Verify(IMistakes& mistakes) const override;

  void Advance(double seconds) override;
  bool HasMoreToDo() const override { return state_ && IsActiveAndEnabled(); }

  double Get(Parameter parameter) const;
  void Enter(const AnimatorStates::State& state);
  const AnimatorStates::Transition* FindDue() const;

  Shared<const AnimatorStates> states_;
  const AnimatorStates::State* state_ = nullptr;
  std::unordered_map<int, double> parameters_;
};

}  // namespace OrvikGames::Tamsic
