#pragma once

#include "engine/geometry/vectors.h"
#include "engine/layout/layout_element.h"

namespace OrvikGames::Tamsic {

// What all views that scroll move by. The spring that brings content back from beyond an edge is DampedStep().

// A view and the content in it, in the space of the view. The content counts as at least as large as the view: a
// smaller one grows away from its pivot.
struct ScrollBounds {
  Rect view, content;

  bool operator==(const ScrollBounds&) const = default;
  // The content must lie somewhere below the view.
  static ScrollBounds Of(const SceneObject& view, const SceneObject& content);

  // How much of the content is out of sight.
  float HiddenLength(Axis axis) const;
  bool NeedsScrolling(Axis axis) const { return HiddenLength(axis) > 0.01f; }
  // What would bring the content back to the edge that it has left, once it has moved by `delta`; 0 if it has not.
  float WayBack(Axis axis, float delta = 0) const;
  // From 0, at the left and at the bottom, to 1.
  float NormalisedPosition(Axis axis) const;
  // How far the content has to move for that.
  float WayTo(Axis axis, float normalised_position) const;
};

// How far content goes beyond an edge of the view if the finger is so far beyond it.
float RubberBand(float finger_distance, float view_size);

// The speed of content that glides, after so many seconds; of which `rate` is left after each. It ends below 1.
float SlowDown(float speed, float rate, float seconds);

// The speed of content under a finger that has moved it by so much in so many seconds, evened out over the frames.
float FollowFinger(float speed, float moved, float seconds);

}  // namespace OrvikGames::Tamsic
