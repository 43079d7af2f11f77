#pragma once

#include <algorithm>
#include <string>
#include <type_traits>
#include <vector>

namespace OrvikGames::Tamsic {

// What a table says for an id: the field of the first row with exactly this id, even if it is empty there, or else the
// fallback.
//
//   return DataFor(colours, id, &IdToColour::color, fallback_colour);
template <class Row, class Id, class Data, class RowId = std::string>
Data DataFor(const std::vector<Row>& rows, const Id& id, Data Row::*data, const std::type_identity_t<Data>& fallback,
             RowId Row::*id_of_row = &Row::id) {
  const auto row = std::ranges::find(rows, id, id_of_row);
  return row == rows.end() ? fallback : (*row).*data;
}

}  // namespace OrvikGames::Tamsic
