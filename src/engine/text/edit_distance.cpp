/*
 * Counts edits by letter instead of by byte, keeping a single row of the usual table of distances.
 */
#include "engine/text/edit_distance.h"

#include <algorithm>
#include <numeric>
#include <string>
#include <vector>

#include "engine/text/utf8.h"

namespace OrvikGames::Tamsic {

int LevenshteinDistance(std::string_view from, std::string_view to) {
  const std::u32string wanted = LettersOf(to);
  // row[i] is the distance from the letters of `from` read so far to the first i letters of `to`.
  // `diagonal` saves the value of the previous round that is about to be overwritten.
  std::vector<int> row(wanted.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (const char32_t letter : LettersOf(from)) {
    int diagonal = row[0]++;
    for (std::size_t i = 0; i < wanted.size(); ++i) {
      const int replaced = diagonal + (letter != wanted[i]);
      diagonal = row[i + 1];
      row[i + 1] = std::min({replaced, diagonal + 1, row[i] + 1});
    }
  }
  return row.back();
}

}  // namespace OrvikGames::Tamsic
