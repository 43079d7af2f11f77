#pragma once

#include <optional>
#include <string>

#include "engine/container/need.h"
#include "engine/geometry/vectors.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class Input;

// The pack that the player has pressed last, so that what he gets can come out of it. Whoever asks for the contents
// notes it, and the next reveal takes it: they may come with a profile, which does not tell what they were in.
class PressedPack final : public HasNeeds {
 public:
  struct Press {
    std::string picture;           // the id of its asset
    std::optional<Vec2> position;  // in pixels of the screen
  };

  void Note(std::string picture);
  // Before something is asked for that is in no pack.
  void Forget() { press_.reset(); }
  // None if there has been no press lately.
  std::optional<Press> Take();

 private:
  Need<const Clock> clock_{this};
  Need<const Input> input_{this};

  std::optional<Press> press_;
  Duration forgotten_at_ = Duration();
};

}  // namespace OrvikGames::Tamsic
