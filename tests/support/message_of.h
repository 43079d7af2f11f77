/*
 * Returns the message of the expected error, or a fixed text; other exceptions pass through.
 */
#pragma once

#include <string>

namespace OrvikGames::Tamsic {

template <class Error, class Action>
std::string MessageOf(Action action) {
  try {
    action();
  } catch (const Error& error) {
    return error.what();
  }
  return "nothing was thrown";
}

}  // namespace OrvikGames::Tamsic
