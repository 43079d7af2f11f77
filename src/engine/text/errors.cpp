#include "engine/text/errors.h"

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

std::string MessageOf(const std::exception_ptr& error) try {
  std::rethrow_exception(error);
} catch (const std::exception& known) {
  return known.what();
} catch (...) {
  return ToText(error);
}

}  // namespace OrvikGames::Tamsic
