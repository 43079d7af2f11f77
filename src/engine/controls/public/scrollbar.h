#pragma once

#include "engine/controls/sliding_control.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Shows which part of something long is in sight, and moves that: by its handle, or to where it is pressed. One for the
// height goes from the bottom to the top.
class Scrollbar final : public SlidingControl {
 public:
  static void Describe(Fields<Scrollbar>& fields);

  // Where the part in sight lies: at one end (0), at the other one (1) or between.
  void SetValue(float value);
  // For what it belongs to: nobody hears of it. The size is that of the part in sight, as a share of all.
  void Show(float value, float size);

  // Each new value, but for those that were only shown.
  Observable<float> Changed();

 private:
  void Grab(const SceneObject& pressed, float share) override;
  void Slide(float share) override;
  void PlaceParts() override;
  // What its handle takes of the track.
  float HandleSize() const;

  float value_ = 0, size_ = 0.2f;
  Ref<SceneObject> handle_;
  Delegate<float> changed_;
  float grip_ = 0;  // from the finger to the beginning of the handle
};

}  // namespace OrvikGames::Tamsic
