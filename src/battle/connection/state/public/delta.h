#pragma once

#include <string>
#include <vector>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

enum class DeltaType { Replace, Object, Array };
void Describe(EnumNames<DeltaType>& names);

struct ArrayDelta {
  int insert_at = 0;
  Json value;

  static void Describe(Fields<ArrayDelta>& fields);
};

// One change to a JSON document.
struct Delta {
  DeltaType delta_type = DeltaType::Replace;
  // Keys and indexes, from the root.
  Json::List path;
  // Replace: the new node.
  Json value;
  // Object: first these go, then those are put at the end.
  std::vector<std::string> to_delete;
  Json::Object to_set;
  // Array: first these go, then those come, each counted in the list as the one before has left it.
  std::vector<int> to_remove;
  std::vector<ArrayDelta> to_insert;

  static void Describe(Fields<Delta>& fields);
};

// A batch of changes to the state of a battle. Batches are numbered from 0; a negative number means the next one.
struct StateChanged {
  int version = 0;
  std::vector<Delta> deltas;

  static void Describe(Fields<StateChanged>& fields);
};

}  // namespace OrvikGames::Tamsic
