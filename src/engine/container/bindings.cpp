/*
 * Fills the table of bindings that a container later takes over, in the order in which they were
 * added.
 */
#include "engine/container/bindings.h"

#include <stdexcept>

#include "engine/text/demangle.h"

namespace OrvikGames::Tamsic {

void BindingCore::Add(const BindingContract& contract) {
  contracts.push_back(contract);
  // Whoever binds an instance like this hands over its end, too.
  if (*contract.type == typeid(IDisposable*)) as_disposable = contract.cast;
}

void BindingCore::MakeEager() {
  // An eager binding is made once in advance, which has no meaning if no object is kept.
  if (per_request) throw std::logic_error(TypeName(*own_class.type) + " is made anew for each request, not eagerly.");
  eager = true;
}

void Bindings::Add(Bindings more) {
  for (BindingCore& core : more.cores_) cores_.push_back(std::move(core));
}

BindingCore& Bindings::Add(const BindingContract& own_class, void* (*as_disposable)(void*), const ObjectMaker& maker) {
  // A deque keeps its elements in place as it grows at the end, so the reference inside a Binding
  // stays valid while more are added.
  return cores_.emplace_back(BindingCore{own_class, as_disposable, maker});
}

}  // namespace OrvikGames::Tamsic
