#pragma once

#include <vector>

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

// Spreads cards like a hand, in as many rows above each other as make them largest in its rectangle.
class CardFan final : public Component {
 public:
  static void Describe(Fields<CardFan>& fields);

  // Those that are still hidden have their places, too.
  void Spread(std::vector<Ref<SceneObject>> cards);

 private:
  void OnResized() override { Arrange(); }

  void Arrange();
  // Half of the angle between the outer cards of a row.
  float HalfSpread(int cards) const;
  Vec2 SizeOf(int cards, int rows) const;
  void PlaceRow(int first, int cards, float middle, float scale) const;

  std::vector<Ref<SceneObject>> cards_;
  Vec2 card_size_ = {256, 366};
  // From the middle of a card to the point about which its row is turned, and the degrees from one card to the next.
  float radius_ = 1600, angle_ = 7;
  // Kept free between two rows.
  float gap_ = 24;
  float max_scale_ = 2;
};

}  // namespace OrvikGames::Tamsic
