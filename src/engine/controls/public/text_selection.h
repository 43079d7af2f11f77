#pragma once

#include <utility>
#include <vector>

#include "engine/ui/graphic.h"

namespace OrvikGames::Tamsic {

// Marks the part of a text that is selected, line by line.
class TextSelection final : public Graphic {
 public:
  // In the space of its object.
  void SetLines(std::vector<Rect> lines) { Change(lines_, std::move(lines)); }

  void Draw(Painter& painter, Colour colour) override {
    for (const Rect& line : lines_) painter.Fill(line, colour);
  }

 private:
  std::vector<Rect> lines_;
};

}  // namespace OrvikGames::Tamsic
