#include "engine/records/name_matching.h"

#include <algorithm>
#include <cstddef>
#include <numeric>
#include <vector>

#include "engine/text/format.h"
#include "engine/text/letter_case.h"

namespace OrvikGames::Tamsic {
namespace {

// How many letters must be added, removed or replaced to turn one text into the other, in any case.
std::size_t Distance(std::string_view from, std::string_view to) {
  std::vector<std::size_t> row(to.size() + 1);
  std::iota(row.begin(), row.end(), std::size_t{0});
  for (const char letter : from) {
    std::size_t diagonal = row[0]++;
    for (std::size_t i = 0; i < to.size(); ++i) {
      const std::size_t replaced = diagonal + (ToLowerCase(letter) != ToLowerCase(to[i]));
      diagonal = row[i + 1];
      row[i + 1] = std::min({replaced, diagonal + 1, row[i] + 1});
    }
  }
  return row.back();
}

}  // namespace

std::string_view NearestName(std::string_view name, std::span<const std::string_view> names) {
  std::string_view nearest;
  std::size_t least = name.size() / 3 + 2;  // beyond this, it is another word
  for (const std::string_view candidate : names) {
    const std::size_t distance = Distance(name, candidate);
    if (distance >= least) continue;
    nearest = candidate;
    least = distance;
  }
  return nearest;
}

std::string UnknownName(std::string_view what, std::string_view name, std::span<const std::string_view> known) {
  const std::string_view nearest = NearestName(name, known);
  return Format(nearest.empty() ? "Unknown {0} '{1}'." : "Unknown {0} '{1}'. Did you mean '{2}'?", what, name, nearest);
}

}  // namespace OrvikGames::Tamsic
