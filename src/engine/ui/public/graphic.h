#pragma once

#include "engine/draw/painter.h"
#include "engine/geometry/colour.h"
#include "engine/lifetime/subscription.h"
#include "engine/scene/component.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// What an object looks like; it has at most one. It is drawn while it is enabled and lies below a canvas.
class Graphic : public Component {
 public:
  static void Describe(Fields<Graphic>& fields);
  static void Declare(ComponentRules& rules);

  Colour GetColour() const { return colour_; }
  void SetColour(Colour colour) { Change(colour_, colour); }
  void SetAlpha(float alpha) { SetColour(colour_.WithAlpha(alpha)); }

  // Tints it on top of its own colour, which stays as it is: over a span of real time, or at once if that is 0 or
  // nobody sees it.
  void CrossFadeColour(Colour target, Duration span);
  void CrossFadeAlpha(float target, Duration span) { CrossFadeColour(tint_target_.WithAlpha(target), span); }
  Colour TintedColour() const { return colour_ * tint_; }

  // Whether its rectangle stops the pointer, even where it is transparent.
  bool TakesPointer() const { return takes_pointer_; }
  void SetTakesPointer(bool takes) { takes_pointer_ = takes; }

  // In the space of its object. `colour` is its own, faded by the groups above.
  virtual void Draw(Painter& painter, Colour colour) = 0;

 protected:
  Appearance appearance_;

 private:
  Colour colour_, tint_, tint_target_;
  Subscription fade_;
  bool takes_pointer_ = true;
};

// All graphics on the object and below it, hidden ones too.
void CrossFadeColour(const SceneObject& root, Colour target, Duration span);

}  // namespace OrvikGames::Tamsic
