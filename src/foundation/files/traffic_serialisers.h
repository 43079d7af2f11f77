#pragma once

#include <filesystem>
#include <fstream>
#include <mutex>

#include "engine/container/named.h"
#include "engine/lifetime/subscription.h"
#include "foundation/files/i_debug_traffic_serialiser.h"

namespace OrvikGames::Tamsic {

class Clock;
class IGameLogger;

class DummyTrafficSerialiser final : public IDebugTrafficSerialiser {
 public:
  void Close() override {}
  void Received(AnyValue, std::string_view) override {}
  void Sent(AnyValue, std::string_view) override {}
};

// Writes one JSON object in a line for each message, into a file that each run begins anew.
class DebugTrafficSerialiser final : public IDebugTrafficSerialiser, public IDisposable {
 public:
  void Initialise(IGameLogger& logger, Named<const std::filesystem::path, "networkTrafficFile"> file,
                  const Clock& clock);

  void Close() override;
  void Received(AnyValue info, std::string_view operation) override { Write(info, operation, "Received"); }
  void Sent(AnyValue info, std::string_view operation) override { Write(info, operation, "Sent"); }
  void Dispose() override { Close(); }

 private:
  void Write(AnyValue info, std::string_view operation, std::string_view direction);

  const Clock* clock_ = nullptr;
  std::mutex write_lock_;
  std::ofstream writer_;
};

}  // namespace OrvikGames::Tamsic
