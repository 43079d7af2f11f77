#pragma once

#include "engine/draw/painter.h"
#include "engine/geometry/colour.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

// What an object looks like; it has at most one. It is drawn while it is enabled and lies below a canvas.
class Graphic : public Component {
 public:
  static void Describe(Fields<Graphic>& fields);
  static void Declare(ComponentRules& rules);

  Colour GetColour() const { return colour_; }
  void SetColour(Colour colour) { Change(colour_, colour); }
  void SetAlpha(float alpha) { SetColour(colour_.WithAlpha(alpha)); }

  // Whether its rectangle stops the pointer, even where it is transparent.
  bool TakesPointer() const { return takes_pointer_; }
  void SetTakesPointer(bool takes) { takes_pointer_ = takes; }

  // In the space of its object. `colour` is its own, faded by the groups above.
  virtual void Draw(Painter& painter, Colour colour) = 0;

 protected:
  Appearance appearance_;

 private:
  Colour colour_;
  bool takes_pointer_ = true;
};

}  // namespace OrvikGames::Tamsic
