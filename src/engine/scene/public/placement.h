#pragma once

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

enum class Edge { Left, Top, Right, Bottom };

// Where an object lies within the rectangle of its parent. The anchors are shares of that rectangle: (0, 0) is its
// lower-left corner. Where they are apart, the object stretches with its parent. An object that has no use for a
// rectangle leaves them alone, and has just a position.
struct Placement {
  Vec2 anchor_min = {0.5f, 0.5f}, anchor_max = {0.5f, 0.5f};
  // The origin of its own space, as a share of its own rectangle. It turns and scales about this point.
  Vec2 pivot = {0.5f, 0.5f};
  // Of the pivot, from where the anchors alone would put it.
  Vec2 anchored_position;
  // How much larger it is than the room between its anchors.
  Vec2 size_delta;
  float depth = 0;
  // In degrees; see Pose.
  Vec3 rotation;
  Vec3 scale = {1, 1, 1};

  bool operator==(const Placement&) const = default;

  // Of its lower-left corner from the lower anchor, and of its upper-right corner from the upper one. Setting one
  // leaves the other where it is.
  Vec2 OffsetMin() const { return anchored_position - size_delta * pivot; }
  Vec2 OffsetMax() const { return OffsetMin() + size_delta; }
  void SetOffsets(Vec2 min, Vec2 max) {
    size_delta = max - min;
    anchored_position = min + size_delta * pivot;
  }
  // Anchors it at an edge of its parent, `inset` away from it and `size` across. The other axis stays as it is.
  void SetInsetAndSize(Edge edge, float inset, float size);
};

}  // namespace OrvikGames::Tamsic
