/*
 * Fades the tint of graphics in real time. The running fade is a subscription held in fade_, so
 * starting another one first ends it.
 */
#include "engine/ui/graphic.h"

#include "engine/geometry/numbers.h"
#include "engine/loop/main_loop.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void Graphic::Describe(Fields<Graphic>& fields) {
  fields("colour", &Graphic::colour_)("takesPointer", &Graphic::takes_pointer_);
}

void Graphic::Declare(ComponentRules& rules) {
  rules.OnlyOne<Graphic>();
}

void Graphic::CrossFadeColour(Colour target, Duration span) {
  fade_.Dispose();
  tint_target_ = target;
  // Jumps to the target where there is nothing to animate. This also keeps a span of zero out of
  // the division below.
  if (!(span > Duration()) || tint_ == target || !IsActiveAndEnabled()) {
    Change(tint_, target);
    return;
  }
  MainLoop& loop = MainLoop::Current();
  const Duration begin = loop.Clock().Time(ClockKind::Real);
  // Starts from the present tint, so an interrupted fade goes on without a jump: 0.5 seconds into
  // a span of 2 it is a quarter of the way.
  fade_ = loop.On(FramePhase::Animation, [=, this, &loop, from = Numbers::Of(tint_)] {
    const double share = Seconds(loop.Clock().Time(ClockKind::Real) - begin) / Seconds(span);
    if (share < 1) {
      Change(tint_, from.Blend(Numbers::Of(target), static_cast<float>(share)).As<Colour>());
    } else {
      Change(tint_, target);
      // Comes last, because it lets go of the subscription whose function is still running.
      fade_.Dispose();
    }
  });
}

void CrossFadeColour(const SceneObject& root, Colour target, Duration span) {
  for (Graphic* const graphic : root.FindAllBelow<Graphic>(Hidden::Include)) graphic->CrossFadeColour(target, span);
}

}  // namespace OrvikGames::Tamsic
