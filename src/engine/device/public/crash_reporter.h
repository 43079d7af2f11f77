#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/lifetime/subscription.h"
#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

// Leaves a report when the process crashes: the signal, the calls that led there, and what the game has said about
// itself. There is one at a time, on the main thread.
class CrashReporter final {
 public:
  using Metadata = OrderedMap<std::string, std::string>;

  // Of all keys and values together, in bytes: a process that crashes can ask for no more memory.
  static constexpr std::size_t capacity = 64 << 10;

  const Metadata& UserMetadata() const { return metadata_; }
  // Throws std::length_error if there is no room for it, and then changes nothing.
  void SetUserMetadata(std::string_view key, std::string_view value);

  // Ends the process as a crash does, for whoever wants to see that the reports arrive.
  [[noreturn]] void CrashApp(std::string_view message);

  // A crash writes this file for as long as the result lasts, and then ends the process as it would have.
  Subscription ReportTo(const std::filesystem::path& file);

 private:
  Metadata metadata_;
};

}  // namespace OrvikGames::Tamsic
