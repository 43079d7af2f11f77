#pragma once

namespace OrvikGames::Tamsic {

// Those who must know when the player takes hold of a BaseScrollRect.

// Moves contents by itself, and stops for the player. There is one in the main menu.
class IContentScroller {
 public:
  virtual ~IContentScroller() = default;
  virtual void StopScrolling() = 0;
};

// Brings a content to rest when the player has let go of it. It lies on the view or below.
class IDragListener {
 public:
  virtual ~IDragListener() = default;
  virtual void OnBeginDrag() = 0;
  virtual void OnEndDrag() = 0;
};

}  // namespace OrvikGames::Tamsic
