/*
 * Gives the JSON names to batches of changes and to the three kinds of change they can hold.
 */
#include "battle/connection/state/delta.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<DeltaType>& names) {
  using enum DeltaType;
  // Each kind has two spellings, one capitalised and one in lower case.
  names(Replace, "Replace", "replace")(Object, "Object", "object")(Array, "Array", "array");
}

void ArrayDelta::Describe(Fields<ArrayDelta>& fields) {
  fields("at", &ArrayDelta::insert_at)("value", &ArrayDelta::value);
}

void Delta::Describe(Fields<Delta>& fields) {
  // "DeltaType" is the one capitalised key here. "set", "delete", "insert" and "remove" fill the
  // members with the prefix to_.
  fields("DeltaType", &Delta::delta_type)("path", &Delta::path)("value", &Delta::value)("set", &Delta::to_set);
  fields("delete", &Delta::to_delete)("insert", &Delta::to_insert)("remove", &Delta::to_remove);
}

void StateChanged::Describe(Fields<StateChanged>& fields) {
  fields("version", &StateChanged::version)("deltas", &StateChanged::deltas);
}

}  // namespace OrvikGames::Tamsic
