#pragma once

#include <chrono>
#include <string>

namespace OrvikGames::Tamsic {

// What the program says about itself when it starts.
struct AppFacts {
  std::string version;
  std::string package_id;
};

struct DeviceFacts {
  AppFacts app;
  bool is_debug_build = false;
  std::string language;                // by its English name, such as "German"
  std::chrono::minutes utc_offset{0};  // how far local clocks are ahead of UTC
  std::string model;
  int memory_megabytes = 0;  // 0 if nobody knows
  std::string system;        // with its version, such as "Debian GNU/Linux 12 (bookworm)"
  std::string platform;      // such as "Linux"
};

// Where the program runs.
class IDevice {
 public:
  virtual ~IDevice() = default;
  // As they are now: the time zone changes on journeys and twice a year.
  virtual DeviceFacts Facts() const = 0;
};

// The device that this process runs on.
class LocalDevice final : public IDevice {
 public:
  explicit LocalDevice(AppFacts app);
  DeviceFacts Facts() const override;

 private:
  DeviceFacts facts_;
};

}  // namespace OrvikGames::Tamsic
