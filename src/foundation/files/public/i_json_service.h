#pragma once

#include <string>
#include <string_view>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Whole records to and from JSON in UTF-8; record.h tells the rules. What does not fit throws JsonError. Any thread may
// call.
class IJSONService {
 public:
  virtual ~IJSONService() = default;

  // Compact, and without a byte-order mark.
  virtual std::string Serialise(AnyValue source) const = 0;

  template <class T>
  T Deserialise(std::string_view json) const {
    T value{};
    Deserialise(value_type_of<T>, json, &value);
    return value;
  }
  virtual void Deserialise(const ValueType& type, std::string_view json, void* value) const = 0;
};

}  // namespace OrvikGames::Tamsic
