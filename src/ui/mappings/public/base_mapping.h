#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

#include "engine/records/record.h"
#include "foundation/types/rows.h"

namespace OrvikGames::Tamsic {

template <class IdType, class DataType>
struct BaseIdDataPair {
  IdType id = {};
  DataType data = {};

  static void Describe(Fields<BaseIdDataPair>& fields) {
    fields("id", &BaseIdDataPair::id)("data", &BaseIdDataPair::data);
  }
};

// A table whose rows are also known by their places. Of rows with the same id, the first counts.
template <class IdType, class DataType>
struct BaseMapping {
  using Row = BaseIdDataPair<IdType, DataType>;

  IdType fallback_id = {};
  DataType fallback_data = {};
  std::vector<Row> data;

  static void Describe(Fields<BaseMapping>& fields) {
    fields("fallbackId", &BaseMapping::fallback_id)("fallbackData", &BaseMapping::fallback_data);
    fields("data", &BaseMapping::data);
  }

  DataType GetDataForId(const IdType& id) const { return DataFor(data, id, &Row::data, fallback_data, &Row::id); }

  // That of the fallback's row for an unknown id, and 0 if there is none.
  int GetIndexForId(const IdType& id) const {
    for (const IdType& wanted : {id, fallback_id}) {
      const auto row = std::ranges::find(data, wanted, &Row::id);
      if (row != data.end()) return static_cast<int>(row - data.begin());
    }
    return 0;
  }
  DataType GetDataForIndex(int index) const { return HasRow(index) ? data[Place(index)].data : fallback_data; }
  IdType GetIdForIndex(int index) const { return HasRow(index) ? data[Place(index)].id : fallback_id; }

  std::vector<IdType> GetKeys() const {
    std::vector<IdType> keys;
    for (const Row& row : data) keys.push_back(row.id);
    return keys;
  }

 private:
  static std::size_t Place(int index) { return static_cast<std::size_t>(index); }
  bool HasRow(int index) const { return index >= 0 && Place(index) < data.size(); }
};

}  // namespace OrvikGames::Tamsic
