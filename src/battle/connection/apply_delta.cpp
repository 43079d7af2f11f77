/*
 * Applies one delta to a JSON document in place. ApplyDelta() chooses by the delta's type: replace
 * a single value, delete and set keys of an object, or remove and insert entries of a list.
 * GetField() walks the path to the node concerned, or to its parent when a value is replaced. A
 * step may be text or a number, and KeyOf() and IndexOf() read it as the node at hand needs it.
 * Changes made before a JsonError is thrown stay in the document.
 */
#include "apply_delta.h"

#include <span>

#include "engine/text/parse_number.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

// In the order of Json::Kind.
constexpr std::string_view kind_names[] = {"Null", "Boolean", "Float", "Float", "String", "Array", "Object"};

// A number becomes its JSON text, so the step 0 names the key "0".
std::string KeyOf(const Json& step) {
  return step.AsText() ? *step.AsText() : ToText(step);
}

std::int64_t IndexOf(const Json& step) {
  // The text "3" and the number 3 both give 3.
  const std::optional<std::int64_t> index =
      step.AsText() ? ParseNumber<std::int64_t>(*step.AsText()) : step.AsInteger();
  if (!index) throw JsonError(Format("{0} is no index", step));
  return *index;
}

// False for the position just behind the last entry, which ChangeList() allows for itself when it
// inserts.
bool Holds(const Json::List& list, std::int64_t index) {
  return index >= 0 && index < std::ssize(list);
}

// An empty path gives the document itself. Only objects gain missing entries: on an empty object,
// teams/0 first creates "teams" as an empty list and then throws, since that list holds no entry
// 0.
Json& GetField(Json& document, std::span<const Json> steps) {
  Json* node = &document;
  for (const Json& step : steps) {
    if (Json::Object* const object = node->AsObject()) {
      const std::string key = KeyOf(step);
      // So that a list can be filled before anybody has made it.
      if (node = object->Find(key); !node) node = &((*object)[key] = Json::List());
      continue;
    }
    Json::List* const list = node->AsList();
    const std::int64_t index = IndexOf(step);
    if (!list || !Holds(*list, index)) throw JsonError(Format("there is no entry {0}", index));
    node = &(*list)[index];
  }
  return *node;
}

void SetField(const Delta& delta, Json& document, IGameLogger* logger) {
  if (delta.path.empty()) {
    if (!delta.value.AsObject()) throw JsonError("expected an object");
    document = delta.value;
    return;
  }
  // One step short of the end, because the last step may name a key that does not exist yet.
  Json& parent = GetField(document, std::span(delta.path).first(delta.path.size() - 1));
  if (Json::Object* const object = parent.AsObject()) {
    (*object)[KeyOf(delta.path.back())] = delta.value;
  } else if (Json::List* const list = parent.AsList()) {
    if (const std::int64_t index = IndexOf(delta.path.back()); Holds(*list, index)) {
      (*list)[index] = delta.value;
    } else if (logger) {
      logger->WarningFormat("Unable to set [{0}] on {1}, because the array only has {2} elements", index, parent,
                            list->size());
    }
  } else if (logger) {
    logger->WarningFormat(
        "Unable to set property. Field cannot be cast to an array nor an object./nfield: {0}/ntype: {1}/nvalue: {2}",
        document, kind_names[static_cast<int>(parent.GetKind())], delta.value);
  }
}

void ChangeObject(const Delta& delta, Json& node) {
  Json::Object* const object = node.AsObject();
  if (!object) throw JsonError("expected an object");
  // Deleting comes first, so a key that is in both to_delete and to_set ends up set.
  for (const std::string& key : delta.to_delete) object->Erase(key);
  for (const auto& [key, value] : delta.to_set) {
    object->Erase(key);
    (*object)[key] = value;
  }
}

void ChangeList(const Delta& delta, Json& node, IGameLogger* logger) {
  Json::List* const list = node.AsList();
  if (!list) return;
  // Each index counts in the list as the removals before it have left it: from [a, b, c], removing
  // 0 and 0 leaves [c], while removing 0 and 1 leaves [b].
  for (const int index : delta.to_remove) {
    if (Holds(*list, index)) {
      list->erase(list->begin() + index);
    } else if (logger) {
      logger->WarningFormat("Failed to remove item at [{0}] from an array of [{1}] elements. Path: {2}", index,
                            list->size(), FormatPath(delta.path));
    }
  }
  for (const auto& [index, value] : delta.to_insert) {
    // An index equal to the size appends, so inserts at 0, 1 and 2 fill an empty list in that
    // order.
    if (Holds(*list, index) || index == std::ssize(*list)) {
      list->insert(list->begin() + index, value);
    } else if (logger) {
      logger->ErrorFormat("Applying delta - array insert failed {0}, index out of range", index);
    }
  }
}

}  // namespace

void ApplyDelta(const Delta& delta, Json& document, IGameLogger* logger) try {
  switch (delta.delta_type) {
    case DeltaType::Replace:
      return SetField(delta, document, logger);
    case DeltaType::Object:
      return ChangeObject(delta, GetField(document, delta.path));
    case DeltaType::Array:
      return ChangeList(delta, GetField(document, delta.path), logger);
  }
  throw JsonError(Format("Unexpected Delta Type '{0}'", static_cast<int>(delta.delta_type)));
} catch (const JsonError& error) {
  throw error.Under("." + FormatPath(delta.path));
}

std::string FormatPath(const Json::List& path) {
  std::string text;
  for (const Json& step : path) text += (&step == path.data() ? "" : "/") + KeyOf(step);
  return text;
}

}  // namespace OrvikGames::Tamsic
