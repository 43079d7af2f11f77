/*
 * Finds, runs and copies the calls from files to component operations.
 */
#include "engine/scene/links.h"

#include <stdexcept>

#include "engine/records/name_matching.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

WiredCall WiredCall::Find(const SceneObject& object, std::string_view operation, std::string_view argument) {
  std::vector<std::string_view> known;
  // The object itself comes first, then its parents, so the nearest offer wins. Names passed on
  // the way serve the error message.
  for (const SceneObject* place = &object; place; place = place->Parent()) {
    for (const auto& component : place->Components()) {
      for (const ComponentOperation& offered : component->Type().Operations()) {
        if (offered.name == operation) return {component.get(), &offered, std::string(argument)};
        known.push_back(offered.name);
      }
    }
  }
  throw std::invalid_argument(UnknownName("operation", operation, known));
}

void WiredCall::operator()() const {
  // A call whose target is gone does nothing, and a throwing one does not stop those after it.
  if (target) Log::Guard([&] { operation->call(*target, argument); });
}

void WiredCalls::operator()() const {
  for (const WiredCall& call : calls) call();
}

void CopyRef(const void* from, void* to) {
  *static_cast<AnyRef*>(to) = static_cast<const AnyRef*>(from)->InCopy();
}

void CopyWiredCalls(const void* from, void* to) {
  CopyValue<WiredCalls>(from, to);
  // The plain copy still refers to the original's targets, so each reference is replaced in place
  // by its InCopy().
  for (WiredCall& call : static_cast<WiredCalls*>(to)->calls) CopyRef(&call.target, &call.target);
}

}  // namespace OrvikGames::Tamsic
