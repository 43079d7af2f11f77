/*
 * Puts the records' own conversion to and from JSON behind an injectable interface, and keeps no
 * state between calls.
 */
#pragma once

#include "foundation/files/i_json_service.h"

namespace OrvikGames::Tamsic {

class JSONService final : public IJSONService {
 public:
  using IJSONService::Deserialise;

  std::string Serialise(AnyValue source) const override { return ToText(source.ToJson()); }
  void Deserialise(const ValueType& type, std::string_view json, void* value) const override {
    type.ReadText(json, value);
  }
};

}  // namespace OrvikGames::Tamsic
