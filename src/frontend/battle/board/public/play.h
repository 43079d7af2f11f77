#pragma once

#include <utility>

#include "engine/routines/routines.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

// Lets a view play something for as long as it is there to be seen. What fails in it is logged, and the battle goes on.
template <class View>
RoutineHandle Play(const Ref<View>& view, Routine routine) {
  return view->IsActiveAndEnabled() ? view->Routines().Start(std::move(routine)) : RoutineHandle();
}

}  // namespace OrvikGames::Tamsic
