#pragma once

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

class GameStateTest : public LoopTest, protected GameState {};

}  // namespace OrvikGames::Tamsic
