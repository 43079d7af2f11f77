/*
 * Finds the known name closest to a mistyped one and words the message that suggests it.
 */
#include "engine/records/name_matching.h"

#include "engine/text/edit_distance.h"
#include "engine/text/format.h"
#include "engine/text/letter_case.h"

namespace OrvikGames::Tamsic {

std::string_view NearestName(std::string_view name, std::span<const std::string_view> names) {
  std::string_view nearest;
  const std::string wanted = LowerCased(std::string(name));
  // For a name of 6 letters this is 4, so up to 3 edits are accepted. It then shrinks with each
  // better candidate, and the earlier of two equals wins.
  int least = static_cast<int>(name.size()) / 3 + 2;  // beyond this, it is another word
  for (const std::string_view candidate : names) {
    const int distance = LevenshteinDistance(wanted, LowerCased(std::string(candidate)));
    if (distance >= least) continue;
    nearest = candidate;
    least = distance;
  }
  // Empty if nothing was near enough; otherwise a view of the caller's text.
  return nearest;
}

std::string UnknownName(std::string_view what, std::string_view name, std::span<const std::string_view> known) {
  const std::string_view nearest = NearestName(name, known);
  return Format(nearest.empty() ? "Unknown {0} '{1}'." : "Unknown {0} '{1}'. Did you mean '{2}'?", what, name, nearest);
}

}  // namespace OrvikGames::Tamsic
