/*
 * Lays one JSON document over another in depth: objects are merged by key, lists by place, and
 * other pairs are replaced by the overlay.
 */
#include "foundation/config/json_config.h"

namespace OrvikGames::Tamsic {
namespace {

void MergeInto(Json& base, const Json& overlay);

void MergeMembers(Json::Object& base, const Json::Object& overlay) {
  for (const auto& [key, value] : overlay) {
    Json& member = base[key];
    // A null in the overlay erases nothing: {"a": 1} under {"a": null} keeps its 1.
    if (!value.IsNull()) MergeInto(member, value);
  }
}

void MergeEntries(Json::List& base, const Json::List& overlay) {
  // A list may grow but never shrinks: [1, 2, 3] under [9] becomes [9, 2, 3].
  if (base.size() < overlay.size()) base.resize(overlay.size());
  for (std::size_t i = 0; i < overlay.size(); ++i) {
    const bool holds_values = base[i].AsObject() || base[i].AsList();
    // An object or list in an entry yields only to its own kind, so [{"a": 1}] under [5] stays as
    // it is. A plain value yields to anything but null.
    if (holds_values ? base[i].GetKind() == overlay[i].GetKind() : !overlay[i].IsNull()) MergeInto(base[i], overlay[i]);
  }
}

void MergeInto(Json& base, const Json& overlay) {
  if (base.AsObject() && overlay.AsObject()) {
    MergeMembers(*base.AsObject(), *overlay.AsObject());
  } else if (base.AsList() && overlay.AsList()) {
    MergeEntries(*base.AsList(), *overlay.AsList());
  } else {
    base = overlay;
  }
}

}  // namespace

Json JSONConfig::Merge(Json base, const Json& overlay) {
  MergeInto(base, overlay);
  return base;
}

}  // namespace OrvikGames::Tamsic
