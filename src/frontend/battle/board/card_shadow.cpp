/*
 * Projects a card's position and axes straight down onto the table after each frame's updates, and
 * skips the work while the card has not moved.
 */
#include "card_shadow.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// Dropping the height flattens points and axes alike: (2, 5, 3) becomes (2, 0, 3).
constexpr Vec3 OnTable(Vec3 point) {
  return {point.x, 0, point.z};
}

}  // namespace

void CardShadow::Describe(Fields<CardShadow>& fields) {
  fields("parentTransform", &CardShadow::parent_transform_);
}

void CardShadow::OnLateUpdate() {
  if (!parent_transform_) return;
  const Matrix& card = parent_transform_->ToWorld();
  if (card.x == card_.x && card.y == card_.y && card.origin == card_.origin) return;
  card_ = card;
  const Vec3 x = OnTable(card.x), y = OnTable(card.y);
  const Matrix shadow = {.x = x, .y = y, .z = Cross(x, y), .origin = OnTable(card.origin)};
  Object().SetWorldPose(shadow.ToPose());
}

}  // namespace OrvikGames::Tamsic
