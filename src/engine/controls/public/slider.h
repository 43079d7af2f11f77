#pragma once

#include <tuple>

#include "engine/controls/sliding_control.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// A handle that stands for a number.
class Slider final : public SlidingControl {
 public:
  static void Describe(Fields<Slider>& fields);

  float Value() const { return value_; }
  // Each moves the value to the nearest one that is allowed.
  void SetMinimum(float minimum);
  void SetMaximum(float maximum);
  void SetValue(float value);

  // Each new value, whoever has set it.
  Observable<float> Changed();

 private:
  void Grab(const SceneObject& pressed, float share) override;
  void Slide(float share) override;
  void PlaceParts() override;
  float Share() const;

  float minimum_ = 0, maximum_ = 1, value_ = 0;
  bool has_whole_numbers_ = false;
  Ref<SceneObject> fill_, handle_;
  Delegate<float> changed_;
  float grip_ = 0;  // from the finger to the middle of the handle
};

// Two handles that stand for a range of numbers.
class RangeSlider final : public SlidingControl {
 public:
  static void Describe(Fields<RangeSlider>& fields);

  float Minimum() const { return minimum_; }
  float Maximum() const { return maximum_; }
  float Low() const { return low_; }
  float High() const { return high_; }
  // With whole numbers, the low value goes down to a multiple of the increment, and the high one up, if need be beyond
  // the maximum.
  void SetLow(float low);
  void SetHigh(float high);
  // Brings both values within it.
  void SetMaximum(float maximum);
  // Counts for the values that are set from now on.
  void SetIncrement(int increment) { increment_ = increment; }

  // The low and the high value, each time that one of them has changed.
  Observable<std::tuple<float, float>> Changed();

 private:
  void Grab(const SceneObject& pressed, float share) override;
  void Slide(float share) override;
  void PlaceParts() override;
  float ShareOf(float value) const;
  void Set(float low, float high);

  float minimum_ = 0, maximum_ = 1, low_ = 0, high_ = 1;
  bool has_whole_numbers_ = false;
  int increment_ = 1;
  Ref<SceneObject> fill_, low_handle_, high_handle_;
  Delegate<float, float> changed_;
  enum class Grabbed { Low, High, Either } grabbed_ = Grabbed::Either;
  float grip_ = 0;
};

}  // namespace OrvikGames::Tamsic
