#pragma once

#include <optional>
#include <string>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// A step on the way to an error, for crash reports.
struct ErrorContext {
  std::string message;
  std::optional<OrderedMap<std::string, std::string>> kvs;
  Instant timestamp;

  static void Describe(Fields<ErrorContext>& fields);
};

}  // namespace OrvikGames::Tamsic
