#pragma once

#include <string_view>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Hears every message of a battle, for whoever has to find out what went wrong in one. Any thread may call.
class IDebugTrafficSerialiser {
 public:
  virtual ~IDebugTrafficSerialiser() = default;

  // What comes later is dropped.
  virtual void Close() = 0;
  virtual void Received(AnyValue info, std::string_view operation) = 0;
  virtual void Sent(AnyValue info, std::string_view operation) = 0;
};

}  // namespace OrvikGames::Tamsic
