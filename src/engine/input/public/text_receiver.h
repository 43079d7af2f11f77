#pragma once

#include <string_view>

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

// Letters, digits and the space are their own character, in lower case: Key{'f'}.
enum class Key {
  Backspace = '\b',
  Tab = '\t',
  Enter = '\r',
  Back = 27,  // the back key of a phone, or Escape
  Delete = 127,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  F12,
};

struct KeyPress {
  Key key;
  bool with_shift = false, with_control = false;
  // It has been held for a while, and comes again.
  bool is_repeated = false;
};

// For components that the player writes into while their object is selected.
class ITextReceiver {
 public:
  virtual ~ITextReceiver() = default;
  virtual void OnTyped(std::string_view text) = 0;
  // What the input method would type so far, in place of what it told before. Typing ends it.
  virtual void OnComposed(std::string_view /*text*/) {}
  // Whether the key was of use here. If so, the rest of the game does not hear of it.
  virtual bool OnKey(const KeyPress& /*press*/) { return false; }
  // On the screen, so that the windows of the input method keep clear of it.
  virtual Rect WritingArea() const { return {}; }
};

}  // namespace OrvikGames::Tamsic
