#pragma once

#include "engine/reactive/subject.h"
#include "engine/ui/camera.h"

namespace OrvikGames::Tamsic {

// Knows the camera through which the battle is seen: effects shake it, and what follows the finger looks through it.
class ICameraProvider {
 public:
  virtual ~ICameraProvider() = default;

  // Now, at first none, then at each change.
  virtual Observable<Ref<Camera>> Current() const = 0;
  virtual void Set(Ref<Camera> camera) = 0;
};

class CameraProvider final : public ICameraProvider {
 public:
  Observable<Ref<Camera>> Current() const override { return current_; }
  void Set(Ref<Camera> camera) override { current_.OnNext(camera); }

 private:
  BehaviourSubject<Ref<Camera>> current_{Ref<Camera>()};
};

}  // namespace OrvikGames::Tamsic
