#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// Crashes the game, for whoever wants to see that the reports arrive.
class ICrashUtility {
 public:
  virtual ~ICrashUtility() = default;
  virtual void CrashApp(const std::string& message) = 0;
};

}  // namespace OrvikGames::Tamsic
