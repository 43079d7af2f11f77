#pragma once

#include <functional>
#include <vector>

#include "engine/scene/ref.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class SceneObject;
class UIPathFollower;

// Things of one kind that set off one after the other, and are counted as they arrive. One that is gone, or has
// stopped, has arrived.
class Flock {
 public:
  // Each call sends off another one; null if there is nowhere to go.
  using Launch = std::function<UIPathFollower*()>;

  Flock(int count, Duration pause, Launch launch, std::function<void()> land);

  // Called in each frame. Returns whether there is more to come.
  bool Move(Duration now);
  // What is still under way arrives at once, with all that has not set off yet.
  void LandAll();

 private:
  void SendNext(Duration now);
  void Land(const Ref<UIPathFollower>& flyer);

  const Duration pause_;
  const Launch launch_;
  const std::function<void()> land_;
  int waiting_;
  Duration next_ = Duration();
  std::vector<Ref<UIPathFollower>> flying_;
};

}  // namespace OrvikGames::Tamsic
