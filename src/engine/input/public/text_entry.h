#pragma once

#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

// The keyboard that a phone puts on the screen, which is open for one text at a time. Whoever opens it looks at it in
// each frame, until it is no longer visible.
class ITextEntry {
 public:
  enum class State {
    Visible,
    Done,  // the player has confirmed the text
    Cancelled,
  };

  virtual ~ITextEntry() = default;
  // For a text to go on from. The limit is in 16-bit units; 0 is none.
  virtual void Open(std::string_view text, int limit) = 0;
  // Cancels it, unless the player has finished.
  virtual void Close() = 0;
  virtual State GetState() const = 0;
  // So far; it stays until the next Open().
  virtual std::string Text() const = 0;
  // What it covers of the screen, from below, in pixels.
  virtual float KeyboardHeight() const = 0;
};

}  // namespace OrvikGames::Tamsic
