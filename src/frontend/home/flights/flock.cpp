/*
 * Sends off flyers one by one and calls land_ for each that arrives.
 */
#include "flock.h"

#include <utility>

#include "engine/scene/scene_object.h"
#include "ui/controls/ui_path_follower.h"

namespace OrvikGames::Tamsic {

Flock::Flock(int count, Duration pause, Launch launch, std::function<void()> land)
    : pause_(pause), launch_(std::move(launch)), land_(std::move(land)), waiting_(count) {}

bool Flock::Move(Duration now) {
  // At most one sets off per call, so a long frame is not made up for.
  if (waiting_ > 0 && now >= next_) SendNext(now);
  // The list is emptied first, and those still flying are put back.
  for (const Ref<UIPathFollower>& flyer : std::exchange(flying_, {})) {
    UIPathFollower::IsOnItsWay(flyer) ? flying_.push_back(flyer) : Land(flyer);
  }
  return waiting_ > 0 || !flying_.empty();
}

void Flock::LandAll() {
  for (const Ref<UIPathFollower>& flyer : std::exchange(flying_, {})) Land(flyer);
  for (; waiting_ > 0; --waiting_) land_();
}

void Flock::SendNext(Duration now) {
  next_ = now + pause_;
  UIPathFollower* const flyer = launch_();
  // With nowhere to go, the rest is dropped without land_.
  waiting_ = flyer ? waiting_ - 1 : 0;
  if (flyer) flying_.emplace_back(flyer);
}

void Flock::Land(const Ref<UIPathFollower>& flyer) {
  flyer->Object().Destroy();
  land_();
}

}  // namespace OrvikGames::Tamsic
