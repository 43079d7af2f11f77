#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using CheatsTest = GameTest;

TEST_F(CheatsTest, Scratch) {
  LaunchIntoMenu();
  const auto shoot = [&](const char* name) {
    int i = 0;
    for (const Vec2 size : {Vec2{540, 1080}, Vec2{900, 1200}, Vec2{1280, 720}}) {
      client_->SetWindowSize(size);
      client_->Step(4);
      client_->Screenshot(Format("/tmp/shots/dev.{0}.{1}.png", name, ++i));
    }
  };
  client_->SetWindowSize({540, 1080});
  ToggleCheats();
  shoot("closed");
  client_->SetWindowSize({540, 1080});
  client_->Step(3);
  ClickCheat("+##API");
  ClickCheat("Override battle AB tests");
  shoot("api");
  client_->SetWindowSize({540, 1080});
  client_->Step(3);
  ClickCheat("-##API");
  ClickCheat("+##Matchmaking");
  client_->StepUntil([&] { return client_->Get<DevGui>().Find("Change Battle Template").has_value(); });
  ClickCheat("+##Overlay");
  ClickCheat("Debug Log Overlay");
  ClickCheat("Performance Overlay");
  ClickCheat("Change Battle Template");
  client_->Step(3);
  client_->Screenshot("/tmp/shots/dev.pick.1.png");
  ClickCheat("Cancel");
  ClickCheat("Play Mock Battle");
  client_->StepFor(2s);
  shoot("match");
  ToggleCheats();
  shoot("battle");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
