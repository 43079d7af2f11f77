/*
 * Recognizes a full disk by its error number, and gets messages out of exception pointers by
 * rethrowing them.
 */
#include "engine/text/errors.h"

#include <cerrno>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

bool HasNoRoom(const std::system_error& error) {
  const int code = error.code().value();
  return code == ENOSPC || code == EDQUOT;
}

// The pointer must not be null, since rethrowing null is undefined.
std::string MessageOf(const std::exception_ptr& error) try {
  std::rethrow_exception(error);
} catch (const std::exception& known) {
  return known.what();
} catch (...) {
  return ToText(error);
}

}  // namespace OrvikGames::Tamsic
