#include "engine/text/letter_case.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

bool EqualsInAnyCase(std::string_view left, std::string_view right) {
  return std::ranges::equal(left, right, {}, ToLowerCase, ToLowerCase);
}

}  // namespace OrvikGames::Tamsic
