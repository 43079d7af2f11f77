/*
 * Builds the game that the control tests run in: the foundation and the controls as they are, with
 * errors, server time, audio and log bound to members that a test can set or read. The constructor
 * only stores this recipe in install_.
 */
#pragma once

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/config/i_config_service.h"
#include "foundation/install.h"
#include "game/state/i_network_time_service.h"
#include "support/error_desk.h"
#include "support/log_book.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {

// The controls of the house in a scene, and all that they ask as the test wants it.
class ControlsTest : public StageTest {
 protected:
  ControlsTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallControls(game);
      game.Single([this]() -> IErrorService* { return &errors_; });
      game.Instance<INetworkTimeService*>(&server_clock_);
      game.Instance<IAudioService*>(&speaker_);
      game.Instance<IGameLogger*>(&log_);
      // Comes after the bindings above. A test may leave it empty, and calling an empty
      // std::function throws.
      if (install_more_) install_more_(game);
    };
  }

  struct ServerClock final : INetworkTimeService {
    // Stands still until a test sets it, whatever time the Client lets pass.
    Instant Date() const override { return date; }
    bool IsServerTime() const override { return true; }
    void Refresh() override {}

    Instant date;
  };

  // Keeps the ids of the events that it knows the names of.
  struct Speaker final : IAudioService {
    void TriggerEvent(int id) override {
      for (const char* const name : {"ui_button_press", "ui_button_click", "ui_button_back"}) {
        // The id alone does not give the name back, so it is compared with the hashes of the known
        // ones; another sound leaves no trace in heard.
        if (HashAudioEventId(name) == id) heard.emplace_back(name);
      }
    }
    // Empties the list too, so the next call tells only of later sounds.
    std::vector<std::string> Take() { return std::exchange(heard, {}); }

    std::vector<std::string> heard;
  };

  Instant Now() { return Get<Clock>().Now(); }

  ErrorDesk errors_;
  ServerClock server_clock_;
  Speaker speaker_;
  LogBook log_;
  std::function<void(Installation& game)> install_more_;
};

}  // namespace OrvikGames::Tamsic
