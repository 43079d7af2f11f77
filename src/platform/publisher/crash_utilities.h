#pragma once

#include "engine/container/need.h"
#include "platform/i_crash_utility.h"

namespace OrvikGames::Tamsic {

class CrashReporter;
class IAndroid;

// The publisher's library also sends the report.
class CrashUtilityAndroid final : public ICrashUtility, public HasNeeds {
 public:
  void CrashApp(const std::string& message) override;

 private:
  Need<IAndroid> android_{this};
};

// Leaves the report in a file.
class CrashUtilityDesktop final : public ICrashUtility, public HasNeeds {
 public:
  void CrashApp(const std::string& message) override;

 private:
  Need<CrashReporter> reporter_{this};
};

}  // namespace OrvikGames::Tamsic
