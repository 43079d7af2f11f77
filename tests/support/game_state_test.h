#pragma once

#include <string>
#include <vector>

#include <gmock/gmock.h>

#include "engine/time/manual_time.h"
#include "support/game_state.h"

namespace OrvikGames::Tamsic {

// Frames without an engine, on a clock that the test moves.
class LoopTest : public testing::Test {
 protected:
  void Pass(Duration span = 0s) {
    time_->Advance(span);
    loop_.RunFrame();
  }

  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
};

class GameStateTest : public LoopTest, protected GameState {
 protected:
  // The paths that are asked for within this time.
  std::vector<std::string> RequestsIn(Duration span) {
    for (Duration passed = 0s; passed < span; passed += 50ms) Pass(50ms);
    return TakeRequests();
  }
};

}  // namespace OrvikGames::Tamsic
