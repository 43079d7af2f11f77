/*
 * Offers two receivers for battle traffic, one that ignores it and one that writes it down. In the
 * second, Received and Sent both go through Write and differ only in the direction they note. The
 * file is opened in OnInitialise, which already uses the needs, and closed by Close or Dispose.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <mutex>

#include "engine/container/named.h"
#include "engine/container/need.h"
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
class DebugTrafficSerialiser final : public IDebugTrafficSerialiser, public IDisposable, public HasNeeds {
 public:
  void Close() override;
  void Received(AnyValue info, std::string_view operation) override { Write(info, operation, "Received"); }
  void Sent(AnyValue info, std::string_view operation) override { Write(info, operation, "Sent"); }
  void Dispose() override { Close(); }

 private:
  void OnInitialise() override;

  void Write(AnyValue info, std::string_view operation, std::string_view direction);

  Need<IGameLogger> logger_{this};
  Need<const std::filesystem::path, "networkTrafficFile"> file_{this};
  Need<const Clock> clock_{this};
  // Guards writer_, since several threads may write while another closes it.
  std::mutex write_lock_;
  std::ofstream writer_;
};

}  // namespace OrvikGames::Tamsic
