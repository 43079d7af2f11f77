/*
 * Names the fields of the scroll targets and of the list that leads to them from ids, and searches
 * that list. A lookup can also add a row, so that later lookups of the same id find the same
 * definition.
 */
#include "ui/mappings/scroll_targets.h"

#include "foundation/types/rows.h"

namespace OrvikGames::Tamsic {

void ScrollTargetDefinition::Describe(Fields<ScrollTargetDefinition>& fields) {
  fields("offset", &ScrollTargetDefinition::offset)("inverse", &ScrollTargetDefinition::inverse);
}

void IdToScrollTargetMapping::IdToScrollTarget::Describe(Fields<IdToScrollTarget>& fields) {
  fields("id", &IdToScrollTarget::id)("scrollTarget", &IdToScrollTarget::scroll_target);
}

void IdToScrollTargetMapping::Describe(Fields<IdToScrollTargetMapping>& fields) {
  fields("idToScrollTarget", &IdToScrollTargetMapping::id_to_scroll_target);
}

Shared<const ScrollTargetDefinition> IdToScrollTargetMapping::GetScrollTargetForId(std::string_view id) const {
  return DataFor(id_to_scroll_target, id, &IdToScrollTarget::scroll_target, nullptr);
}

Shared<const ScrollTargetDefinition> IdToScrollTargetMapping::GetOrAddScrollTargetForId(const std::string& id) {
  // Definitions are told apart by identity, so a second call with the same id has to return the
  // first call's object and not an equal one.
  if (const auto known = GetScrollTargetForId(id)) return known;
  const auto place = std::make_shared<ScrollTargetDefinition>();
  place->thing = id;
  return id_to_scroll_target.emplace_back(id, place).scroll_target;
}

}  // namespace OrvikGames::Tamsic
