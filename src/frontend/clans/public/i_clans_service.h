/*
 * An interface with a virtual destructor, so implementations can be deleted through it.
 */
#pragma once

namespace OrvikGames::Tamsic {

class IClansService {
 public:
  virtual ~IClansService() = default;
};

}  // namespace OrvikGames::Tamsic
