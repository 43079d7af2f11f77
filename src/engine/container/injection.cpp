/*
 * Collects what a function needs before it is called, and ties the objects made just for it to the
 * life of their owner.
 */
#include "engine/container/injection.h"

#include "engine/container/container.h"

namespace OrvikGames::Tamsic {

void PartsDeleter::operator()(void* object) {
  // The object goes first, as its destructor may still use its parts.
  destroy(object);
  parts.clear();
}

Shared<void> OwnObject(void* object, void (*destroy)(void*)) {
  return Shared<void>(object, PartsDeleter{destroy});
}

Injection::Injection(Container& container, std::span<const Dependency> dependencies, const std::type_info* asker)
    : container_(container) {
  for (const Dependency& dependency : dependencies) {
    const auto [object, is_new] = container.Get(dependency, dependency.Id(), asker);
    found_.push_back(object);
    // An Owner parameter receives shared ownership itself, so its object needs no other keeper.
    if (is_new && dependency.form != Dependency::Form::Owner) parts_.push_back(object);
  }
}

Injection::~Injection() = default;

void Injection::KeepWith(const Shared<void>& owner) {
  for (auto& part : std::exchange(parts_, {})) container_.KeepWith(owner, std::move(part));
}

}  // namespace OrvikGames::Tamsic
