#pragma once

#include "engine/geometry/curve.h"
#include "engine/lifetime/delegate.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Clock;
class Graphic;
class Template;

// Flies its object from one point of the world to another, such as a reward to where it is counted. Its curves say for
// each share of the time how much of the way it has gone, how large it is, and how much of a graphic is seen.
class UIPathFollower final : public Component {
 public:
  static void Describe(Fields<UIPathFollower>& fields);
  static void Declare(ComponentRules& rules);

  // Sends a new copy of the template on its way. Null if that has no UIPathFollower at its root.
  static UIPathFollower* SpawnTemplate(const Template& original, SceneObject& parent, Vec3 start_position,
                                       Vec3 end_position, bool destroy_on_complete);
  void StartFollow(Vec3 start_position, Vec3 end_position, bool destroy_on_complete);
  // The way now ends wherever the middle of this object is, also if that moves.
  void AimAt(SceneObject& target);
  // Leaves the object where it is.
  void Stop() { ratio_ = stopped; }

  // Without keys, the last one leaves the graphic alone.
  void SetCurves(Curve position, Curve scale, Curve alpha_target);

  // The share of its time that has passed; it grows beyond 1. Below 0 it does not fly.
  float Ratio() const { return ratio_; }
  void SetRatio(float ratio) { ratio_ = ratio; }
  // Whatever has hidden, stopped or destroyed it has also ended its flight.
  static bool IsOnItsWay(const Ref<UIPathFollower>& follower, float end_ratio = 1) {
    return follower && follower->IsActiveAndEnabled() && follower->ratio_ >= 0 && follower->ratio_ < end_ratio;
  }

  // Called in each frame from the destroy ratio on, before the object is destroyed.
  Delegate<> on_pre_destroy;

 private:
  static constexpr float stopped = -1;

  void OnUpdate() override;
  void Apply();

  Need<const Clock> clock_{this};
  Curve position_curve_, scale_curve_, alpha_target_curve_;
  Ref<Graphic> alpha_target_;
  float duration_ = 1;
  // 0 is never.
  float destroy_ratio_ = 0;

  Vec3 start_position_, end_position_;
  Ref<SceneObject> target_;
  bool auto_destroy_ = false;
  float ratio_ = stopped;
};

}  // namespace OrvikGames::Tamsic
