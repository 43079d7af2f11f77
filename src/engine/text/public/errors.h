#pragma once

#include <exception>
#include <optional>
#include <string>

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

// What it says, without its type.
std::string MessageOf(const std::exception_ptr& error);

}  // namespace OrvikGames::Tamsic
