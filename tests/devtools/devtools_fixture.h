/*
 * Sets up the game with its devtools for tests that work the cheat menu as a person would, by key
 * and by click. Begin installs the modules and then puts fakes in the place of network, settings,
 * errors, scene loading, device and back button, which the tests reach as fields. It must be
 * called before the helpers that find or click something, since those look at the menu as the
 * running game has drawn it.
 */
#pragma once

#include "api/install.h"
#include "devtools/cheat_menu.h"
#include "devtools/install.h"
#include "engine/devgui/cheat.h"
#include "engine/device/device.h"
#include "foundation/install.h"
#include "game/install.h"
#include "support/error_desk.h"
#include "support/fake_http.h"
#include "support/fake_scene_loader.h"
#include "support/memory_game_config.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {

// The menu of cheats without a game, whose backend the test plays.
class DevtoolsTest : public StageTest {
 protected:
  struct Device final : IDevice {
    DeviceFacts Facts() const override { return {}; }
  };
  struct BackButton final : IBackButtonService {
    // One handler is kept at a time. Adding tells whether it is a new one, and removing clears
    // whichever is there without comparing. A press needs a handler to be present.
    bool AddBackButtonHandler(IBackButtonHandler& added) override { return std::exchange(handler, &added) != &added; }
    bool RemoveBackButtonHandler(IBackButtonHandler&) override { return std::exchange(handler, nullptr) != nullptr; }
    void HandleBackPressed() override { handler->HandleBackButtonPressed(); }

    IBackButtonHandler* handler = nullptr;
  };

  void Begin(const std::function<void(Installation& game)>& install_cheats = {}) {
    // The function is stored and runs later, when the game is made, so install_cheats is captured
    // by copy; a reference could have ended by then.
    install_ = [=, this](Installation& game) {
      InstallFoundation(game);
      InstallApi(game);
      InstallGame(game);
      InstallDevtools(game);
      game.Instance(&http_).As<IHttpClient>();
      game.Instance(&settings_).As<IGameConfig>();
      game.Instance(&errors_).As<IErrorService>();
      game.Instance(&scene_loader_).As<ISceneLoader>();
      game.Instance(&device_).As<IDevice>();
      game.Instance(&back_button_).As<IBackButtonService>();
      if (install_cheats) install_cheats(game);
    };
    settings_.current.debug_enabled = true;
    // The button fills the window, so a click that no menu catches is noted as "game canvas".
    Show("<Probe/><button name='game' anchor='fill' onClick='Note(game)'/>");
    Client().SetWindowSize({270, 900});
    Installation::Start(Get<Scenes>().Lasting().GetContainer());
    // Drops what the probe noted while the scene was being shown, so that tests start with an
    // empty diary.
    diary_.Take();
  }

  bool IsOpen() { return Get<CheatMenu>().IsEnabled(); }
  void PressF12() {
    Client().PressKey({Key::F12});
    // Longer than the wait that follows the last press of a burst, so the menu has toggled on
    // return.
    Client().StepFor(300ms);
  }
  std::optional<Rect> Find(std::string_view label) { return Get<DevGui>().Find(label); }
  void Click(std::string_view label) {
    const auto place = Find(label);
    // Throwing here ends the test at the missing label instead of at some later check.
    if (!place) throw DriverError(Format("There is no '{0}'.", label));
    Client().ClickAt(place->Centre());
    Client().Step(2);
  }

  // The game gets bare pointers to these fakes. As fields they last beyond TearDown.
  FakeHttp http_;
  MemoryGameConfig settings_;
  ErrorDesk errors_;
  FakeSceneLoader scene_loader_;
  Device device_;
  BackButton back_button_;
};

}  // namespace OrvikGames::Tamsic
