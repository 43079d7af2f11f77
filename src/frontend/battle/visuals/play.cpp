/*
 * Plays a clip and holds the caller until it is over.
 */
#include "frontend/battle/visuals/play.h"

#include "engine/animation/animation.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

Routine PlayToEnd(Ref<Animation> animation, Shared<const Clip> clip) {
  if (!animation || !clip) co_return;
  animation->PlayClip(clip);
  // The speed shortens the wait: 3 s at speed 2 take 1.5 s.
  co_await WaitFor(FromSeconds(clip->length / clip->speed), ClockKind::Game);
}

}  // namespace OrvikGames::Tamsic
