#pragma once

#include <utility>

#include "engine/routines/routines.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class Animation;
struct Clip;

// Lets a view play something for as long as it is there to be seen. What fails in it is logged, and the battle goes on.
template <class View>
RoutineHandle Play(const Ref<View>& view, Routine routine) {
  return view->IsActiveAndEnabled() ? view->Routines().Start(std::move(routine)) : RoutineHandle();
}

// Ends with the clip. Without one, there is nothing to wait for.
Routine PlayToEnd(Ref<Animation> animation, Shared<const Clip> clip);

}  // namespace OrvikGames::Tamsic
