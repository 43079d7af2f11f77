#pragma once

#include <memory>
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/log/log.h"
#include "engine/loop/main_loop.h"
#include "engine/routines/routines.h"
#include "engine/time/manual_time.h"

namespace OrvikGames::Tamsic {

// Frames that last as long as the test says, a runner, and a list of what has happened.
class RoutineTest : public testing::Test {
 protected:
  void RunFrame(Duration length = 10ms) {
    time_->Advance(length);
    loop_.RunFrame();
  }
  void Note(std::string event) { events_.push_back(std::move(event)); }
  // What has happened since the last call.
  std::vector<std::string> Events() { return std::exchange(events_, {}); }

  const std::shared_ptr<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  std::vector<std::string> events_;
  // Errors and exceptions that reached the log.
  std::vector<std::string> logged_;
  Subscription log_ = Log::Listen([this](const LogMessage& message) {
    if (message.level >= LogLevel::Error) logged_.push_back(message.text);
  });
  RoutineRunner runner_;
};

}  // namespace OrvikGames::Tamsic
