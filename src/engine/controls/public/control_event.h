#pragma once

#include "engine/reactive/sources.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

// An event of a component as a stream, which is silent if the component is gone by the time that somebody subscribes.
template <class Owner, class... Args>
auto EventOf(Owner& owner, Delegate<Args...> Owner::*event) {
  using T = typename EventValue<Args...>::Type;
  return Defer([owner = Ref(owner), event] { return owner ? FromEvent(owner.Get()->*event) : Never<T>(); });
}

}  // namespace OrvikGames::Tamsic
