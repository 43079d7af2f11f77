/*
 * Plays the game at random, to find states that no written test thinks of. WildFingers does a
 * number of deeds, most often pressing a button that the finger can reach, while faults of the
 * network are switched on and off. The random numbers come from a seed, so a run can be asked for
 * again. WildGameTest lets it loose, then puts pointer and language in order and demands that the
 * back key leads to the menu.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/controls/button.h"
#include "engine/random/random.h"
#include "engine/ui/canvas.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

// The object has to lie below a canvas, since the result of the search is used unchecked. Without
// a place on the screen it counts as being at the default position.
inline Vec2 PlaceOf(const SceneObject& object) {
  return object.FindAbove<Canvas>()->WorldToScreen(object.WorldPosition()).value_or(Vec2());
}

// Presses whatever can be pressed, while the network comes and goes.
class WildFingers {
 public:
  struct Playground {
    // The ways into its screens, one of which is taken whenever no dialog is open.
    std::vector<std::function<void()>> ways;
    // Buttons that have consequences, and so are pressed more often than others.
    std::vector<std::string_view> serious;
  };

  // The client is held by reference and must outlive this object; the playground is kept as a
  // copy.
  WildFingers(Driver& client, std::function<Subscription(Fault)> switch_on, int seed, Playground playground)
      : client_(client), switch_on_(std::move(switch_on)), random_(seed), playground_(std::move(playground)) {}

  void Play(int deeds) {
    for (int i = 0; i < deeds; ++i) {
      // The battle is left at once, so that the deeds go to the screens around it.
      if (client_.IsShown("playerTeam")) client_.Get<IBattleService>().Disconnect();
      const bool has_dialog = !client_.Get<IDialogService>().GetDialogStackSceneNames().empty();
      // A way is taken only from the bare menu. With a dialog open, the deeds go on inside it.
      if (!has_dialog && !client_.IsShown("loadingScreen")) random_.Pick(playground_.ways)();
      DoSomething();
      // More often than not just a few steps, so that the next deed falls into an animation or an
      // open request; now and then 30, so that things can settle.
      client_.Step(random_.Whole(0, 3) > 0 ? random_.Whole(0, 6) : 30);
    }
    // The fault would otherwise outlast the play and disturb what the caller does next.
    fault_.Clear();
  }

 private:
  void DoSomething() {
    Input& input = client_.Get<Input>();
    const int deed = random_.Whole(0, 20);
    // The numbers 0 to 10 all press a button, which makes this by far the most frequent deed.
    if (deed < 11) return PressButton();
    if (deed == 11) return client_.Back();
    // Press, move and release are separate deeds, so the screen, the language or the network may
    // change under a finger that is still down.
    if (deed == 12) return input.PressPointer(Place());
    if (deed == 13) return input.MovePointer(Place());
    if (deed == 14) return input.ReleasePointer(Place());
    if (deed == 15) return client_.SetWindowSize(random_.Whole(0, 2) ? Vec2{270, 480} : Vec2{640, 360});
    if (deed == 16) return client_.SetLanguage(random_.Whole(0, 2) ? "English" : "German");
    if (deed == 17) return Refresh();
    if (deed == 18) return fault_.Clear();
    // The fault stays on beyond this deed, until it is cleared or another one is chosen. Its delay
    // of two seconds leaves room for deeds that come before the answer.
    fault_.Set([this] { return switch_on_({.kind = random_.Pick(kinds), .path = "/v", .delay = 2s}); });
  }

  void Refresh() { client_.Get<GameStateRepository>().RefreshPlayerProfile(); }
  // Chosen for the window of 270 by 480. In the wide one of 640 by 360, a point may also fall
  // outside, and the right part is not reached.
  Vec2 Place() { return Vec2::Of(random_.Whole(0, 270), random_.Whole(0, 480)); }

  // One that the finger can reach.
  void PressButton() {
    std::vector<Button*> buttons = client_.Get<Stage>().FindAll<Button>();
    const auto is_harmless = [this](const Button* button) {
      return std::ranges::count(playground_.serious, button->Object().Name()) == 0;
    };
    const bool has_serious = !std::ranges::all_of(buttons, is_harmless);
    // Sometimes the harmless ones stay in the list, so that they get their turn even next to
    // serious ones.
    if (has_serious && random_.Whole(0, 2) > 0) std::erase_if(buttons, is_harmless);
    if (buttons.empty()) return;
    // Covered or invisible buttons are drawn as well, so it tries up to 30 times and gives up
    // quietly after that.
    for (int tries = 0; tries < 30; ++tries) {
      const SceneObject& button = random_.Pick(buttons)->Object();
      const Vec2 place = PlaceOf(button);
      const SceneObject* const hit = client_.Get<Input>().HitAt(place);
      // What lies on top at this place must be the button or a part of it; otherwise something
      // else would get the click.
      if (!hit || !hit->IsWithin(button)) continue;
      // Sometimes twice at the same place, without a step between, like an impatient player. The
      // second click takes whatever is there by then.
      for (int press = random_.Whole(1, 2); press > 0; --press) client_.ClickAt(place);
      return;
    }
  }

  static constexpr Fault::Kind kinds[] = {Fault::Slow, Fault::LateAnswer, Fault::Refused, Fault::CutOff,
                                          Fault::Lost, Fault::ErrorPage,  Fault::Nonsense};
  Driver& client_;
  const std::function<Subscription(Fault)> switch_on_;
  Random random_;
  const Playground playground_;
  SubscriptionSlot fault_;
};

// Takes the fixture's client through a wild game and checks that it can still be led home.
class WildGameTest : public GameTest {
 protected:
  // From the menu. Whatever has happened by then, the back key must lead there again.
  void PlayWildly(const WildFingers::Playground& playground, int seed, int deeds) {
    // Failed requests and unreadable answers are to be expected with such a network, so they are
    // tolerated.
    for (const char* const failure : {"RequestException", "JsonError"}) client_->Tolerate(failure);
    const auto switch_on = [this](Fault fault) { return SwitchOn(std::move(fault)); };
    WildFingers(*client_, switch_on, seed, playground).Play(deeds);
    // The play may have ended with the finger down, which would get in the way of what follows.
    client_->Get<Input>().CancelPointer();
    // IsInMenu looks for the English word "Continue", so the language must be back before it is
    // asked.
    client_->SetLanguage("English");
    // At most 40 presses with 700 ms after each, which makes 28 seconds of game time.
    for (int press = 0; press < 40 && !IsInMenu(); ++press) {
      if (client_->IsShown("playerTeam")) client_->Get<IBattleService>().Disconnect();
      client_->Back();
      client_->StepFor(700ms);
    }
    EXPECT_TRUE(IsInMenu());
  }

 private:
  // With nothing before it.
  bool IsInMenu() const {
    // The tabs may be shown behind a message, the loading screen or a dialog, so all three are
    // ruled out.
    return client_->IsShown("tabs") && !Shows("Continue") && !client_->IsShown("loadingScreen") &&
           client_->Get<IDialogService>().GetDialogStackSceneNames().empty();
  }
};

}  // namespace OrvikGames::Tamsic
