/*
 * Holds what a component class declares of itself, and looks classes up by name. The registry
 * stores plain pointers, so a type has to outlive it.
 */
#include "engine/scene/component_type.h"

#include <algorithm>
#include <stdexcept>

namespace OrvikGames::Tamsic {

ComponentType::ComponentType(const std::type_info& type, Component* (*make)(),
                             void (*describe)(RecordType&, ComponentRules&))
    : name_(TypeName(type)), make_(make) {
  describe(fields_, rules_);
}

void ComponentTypes::Add(const ComponentType& type) {
  // emplace() keeps an entry that is already there: adding the same type twice passes, but another
  // type under that name throws.
  if (types_.emplace(type.Name(), &type).first->second != &type) {
    throw std::logic_error(Format("Two components are called '{0}'.", type.Name()));
  }
}

const ComponentType* ComponentTypes::Find(std::string_view name) const {
  const auto type = types_.find(name);
  return type == types_.end() ? nullptr : type->second;
}

std::vector<std::string_view> ComponentTypes::Names() const {
  std::vector<std::string_view> names;
  for (const auto& [name, type] : types_) names.push_back(name);
  std::ranges::sort(names);
  return names;
}

}  // namespace OrvikGames::Tamsic
