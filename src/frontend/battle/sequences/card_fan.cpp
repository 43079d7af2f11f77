/*
 * Places cards on arcs, row by row. Arrange lets FitLines choose rows and scale by means of
 * SizeOf, then hands each row to PlaceRow, which moves, turns and scales its cards. Sizes are
 * computed unscaled and multiplied by the scale afterwards. A resize arranges the kept cards
 * again.
 */
#include "card_fan.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "engine/geometry/numbers.h"
#include "engine/layout/lines.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

float Radians(float degrees) {
  return degrees * std::numbers::pi_v<float> / 180;
}

}  // namespace

void CardFan::Describe(Fields<CardFan>& fields) {
  fields("cardSize", &CardFan::card_size_)("radius", &CardFan::radius_)("angle", &CardFan::angle_);
  fields("gap", &CardFan::gap_)("maxScale", &CardFan::max_scale_);
}

void CardFan::Spread(std::vector<Ref<SceneObject>> cards) {
  cards_ = std::move(cards);
  Arrange();
}

void CardFan::Arrange() {
  // A resize can come before any cards have been spread.
  if (cards_.empty()) return;
  const int count = static_cast<int>(cards_.size());
  const auto size_of = [this](int cards, int rows) { return SizeOf(cards, rows); };
  const LineFit rows = FitLines(count, Object().GetRect().size, size_of, max_scale_);
  const float step = (card_size_.y + gap_) * rows.scale;
  // The outer cards of a row hang lower than its middle.
  const float height = SizeOf(rows.columns, rows.count).y * rows.scale;
  // The centre of the top row's highest point on the arc, with all rows together centred on zero.
  float middle = (height - card_size_.y * rows.scale) / 2;
  for (int row = 0, first = 0; row < rows.count; ++row) {
    // Rounds up over the rows that are left, so the longer rows come first: 7 cards in 3 rows give
    // 3, 2 and 2.
    const int cards = (count - first + rows.count - row - 1) / (rows.count - row);
    PlaceRow(first, cards, middle, rows.scale);
    first += cards;
    middle -= step;
  }
}

float CardFan::HalfSpread(int cards) const {
  // Five cards at 7 degrees give 14 to either side; a single card gives 0 and stands upright.
  return Radians(angle_) * static_cast<float>(cards - 1) / 2;
}

Vec2 CardFan::SizeOf(int cards, int rows) const {
  const float turn = HalfSpread(cards);
  const Vec2 half = card_size_ * 0.5f;
  // Measured to the outer card's upper corner, and below to its lower inner one. One card of 256
  // by 366 gives just that size.
  const float width = 2 * ((radius_ + half.y) * std::sin(turn) + half.x * std::cos(turn));
  const float lowest = (radius_ - half.y) * std::cos(turn) - half.x * std::sin(turn);
  return {width, radius_ + half.y - lowest + static_cast<float>(rows - 1) * (card_size_.y + gap_)};
}

void CardFan::PlaceRow(int first, int cards, float middle, float scale) const {
  for (int i = 0; i < cards; ++i) {
    // Runs from left to right: three cards at 7 degrees turn by 7, 0 and -7. At scale 1 and radius
    // 1600, the outer ones sit about 195 to the side and 12 lower.
    const float turn = HalfSpread(cards) - Radians(angle_) * static_cast<float>(i);
    const Ref<SceneObject>& card = cards_[static_cast<std::size_t>(first + i)];
    card->SetLocalPosition(Vec3(-std::sin(turn) * radius_ * scale, middle + (std::cos(turn) - 1) * radius_ * scale, 0));
    card->Set(&Placement::rotation, Vec3{0, 0, turn * 180 / std::numbers::pi_v<float>});
    card->Set(&Placement::scale, Vec3{scale, scale, 1});
  }
}

}  // namespace OrvikGames::Tamsic
