/*
 * Moves, scales and fades an object along curves over a share of time, ratio_. StartFollow sets it
 * to 0, OnUpdate advances it, and Apply turns it into a placement and ends the flight at the
 * destroy ratio. A negative ratio_ means no flight, and then OnUpdate and Apply do nothing.
 */
#include "ui/controls/ui_path_follower.h"

#include <utility>

#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "engine/ui/graphic.h"

namespace OrvikGames::Tamsic {

void UIPathFollower::Describe(Fields<UIPathFollower>& fields) {
  using Self = UIPathFollower;
  fields("positionCurve", &Self::position_curve_)("scaleCurve", &Self::scale_curve_);
  fields("alphaTargetCurve", &Self::alpha_target_curve_)("alphaTarget", &Self::alpha_target_);
  fields("duration", &Self::duration_)("destroyRatio", &Self::destroy_ratio_);
}

void UIPathFollower::Declare(ComponentRules& rules) {
  rules.OnlyOne<UIPathFollower>();
}

UIPathFollower* UIPathFollower::SpawnTemplate(const Template& original, SceneObject& parent, Vec3 start_position,
                                              Vec3 end_position, bool destroy_on_complete) {
  // Checked on the template, before copying, so that no useless copy is left below the parent.
  if (!original.Root().GetComponent<UIPathFollower>()) return nullptr;
  SceneObject& copy = parent.AddCopy(original, {.world_position = start_position});
  UIPathFollower* const follower = copy.GetComponent<UIPathFollower>();
  if (follower) follower->StartFollow(start_position, end_position, destroy_on_complete);
  return follower;
}

void UIPathFollower::StartFollow(Vec3 start_position, Vec3 end_position, bool destroy_on_complete) {
  start_position_ = start_position;
  end_position_ = end_position;
  // Forgets the target of an earlier flight, so AimAt must be called after StartFollow.
  target_ = {};
  auto_destroy_ = destroy_on_complete;
  ratio_ = 0;
  Apply();
}

void UIPathFollower::AimAt(SceneObject& target) {
  target_ = Ref(target);
  Apply();
}

void UIPathFollower::SetCurves(Curve position, Curve scale, Curve alpha_target) {
  position_curve_ = std::move(position);
  scale_curve_ = std::move(scale);
  alpha_target_curve_ = std::move(alpha_target);
  Apply();
}

void UIPathFollower::OnUpdate() {
  if (ratio_ < 0) return;
  // With a duration of 2 s, a frame of 0.5 s adds 0.25. Without a duration the flight jumps to its
  // end, which also avoids dividing by zero.
  ratio_ = duration_ > 0 ? ratio_ + static_cast<float>(clock_->FrameSeconds()) / duration_ : 1;
  Apply();
}

void UIPathFollower::Apply() {
  if (ratio_ < 0) return;
  // Read anew each time, as the target may move; once target_ is empty, the last end position
  // stays in use.
  if (target_) end_position_ = target_->LocalToWorld(Vec3(target_->GetRect().Centre(), 0));
  Object().SetWorldPosition(Lerp(start_position_, end_position_, position_curve_.At(ratio_)));
  Object().Set(&Placement::scale, Vec3(1, 1, 1) * scale_curve_.At(ratio_));
  if (!alpha_target_curve_.keys.IsEmpty()) alpha_target_->SetAlpha(alpha_target_curve_.At(ratio_));
  // A destroy ratio of 1.5 with a duration of 2 s is reached after 3 s.
  if (destroy_ratio_ <= 0 || ratio_ < destroy_ratio_) return;
  on_pre_destroy();
  // Read after the callback, so a handler that calls StartFollow without destruction keeps the
  // object.
  if (auto_destroy_) Object().Destroy();
}

}  // namespace OrvikGames::Tamsic
