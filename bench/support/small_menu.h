#pragma once

#include <functional>

#include "engine/runtime/engine.h"
#include "engine/scene/installation.h"
#include "engine/time/manual_time.h"
#include "support/quiet_game.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {

// The game with its main menu open, on a clock of its own, and on a window so small that filling it hardly counts.
class SmallMenu {
 public:
  // `replace` may put other services in the place of some.
  explicit SmallMenu(std::function<void(Installation&)> replace = [](Installation&) {}) : replace_(std::move(replace)) {
    RunUntil([this] { return HasMenu(scenes_); });
  }

  void RunFrame() {
    time_->Advance(20ms);
    engine_.RunFrame();
  }
  template <class Condition>
  void RunUntil(Condition has_come) {
    Tamsic::RunUntil([this] { RunFrame(); }, has_come);
  }
  Engine& GetEngine() { return engine_; }
  Scene& Menu() const { return *scenes_.Find("GameMain"); }
  Container& Services() const { return Menu().GetContainer(); }

 private:
  GameDefinition Game() {
    GameDefinition game = QuietGame();
    game.install = [this, install = game.install](Installation& installation) {
      install(installation);
      replace_(installation);
    };
    return game;
  }

  const std::function<void(Installation&)> replace_;
  const TemporaryFolder home_;
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  Engine engine_{Game(), {.headless = true, .size = Vec2{27, 48}, .data_folder = home_.Path(), .time = time_}};
  const Scenes& scenes_ = *engine_.Services().Resolve<Scenes>();
};

}  // namespace OrvikGames::Tamsic
