#pragma once

#include <exception>
#include <optional>
#include <string>
#include <system_error>

namespace OrvikGames::Tamsic {

// The failure of a stream, if it is of this class.
template <class Error>
std::optional<Error> ErrorAs(const std::exception_ptr& error) try {
  std::rethrow_exception(error);
} catch (const Error& found) {
  return found;
} catch (...) {
  return std::nullopt;
}

// Whether a file could not be written because the disk is full, or the user's share of it.
bool HasNoRoom(const std::system_error& error);

// What it says, without its type.
std::string MessageOf(const std::exception_ptr& error);

}  // namespace OrvikGames::Tamsic
