/*
 * Works out a sign's place from how many active signs come before it among its parent's children,
 * and moves it there. The place is worked out anew in each frame, so no list of signs is kept:
 * when an earlier one goes, the later ones glide up by themselves.
 */
#include "frontend/battle/visuals/effect_sign.h"

#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int signs_in_column = 3;
constexpr float distance = 62, speed = 500;  // in units, and units a second

}  // namespace

void EffectSign::Describe(Fields<EffectSign>& fields) {
  fields("sign", &EffectSign::sign_);
}

void EffectSign::OnEnable() {
  // Put there at once, so that a sign does not glide in from where it was last.
  sign_->Set(&Placement::anchored_position, Place());
}

void EffectSign::OnUpdate() {
  const Vec2 place = Place(), now = sign_->GetPlacement().anchored_position, way = place - now;
  const float step = speed * static_cast<float>(clock_->FrameSeconds()), length = way.Length();
  // The last step lands exactly on the place instead of overshooting. This also covers a length of
  // 0, which must not be divided by.
  sign_->Set(&Placement::anchored_position, length <= step ? place : now + way * (step / length));
}

Vec2 EffectSign::Place() const {
  int before = 0;
  for (const SceneObject* const neighbour : Object().Parent()->Children()) {
    // Only earlier siblings count, so the order of the children decides the order of the signs.
    if (neighbour == &Object()) break;
    const EffectSign* const sign = neighbour->GetComponent<EffectSign>();
    if (sign && sign->IsActiveAndEnabled()) ++before;
  }
  // Whole columns go to x and the rest to y, both in the negative direction: with 4 before it, 4 /
  // 3 = 1 and 4 % 3 = 1 give {-62, -62}.
  return Vec2{static_cast<float>(before / signs_in_column), static_cast<float>(before % signs_in_column)} * -distance;
}

}  // namespace OrvikGames::Tamsic
