/*
 * Watches the input in each frame and toggles the cheat menu, by key or by touch, as long as the
 * configuration or a debug build allows it.
 */
#include "cheat_menu_tap_listener.h"

#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/reactive/reactive.h"
#include "game/settings/i_game_config.h"

#include "cheat_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// F12 at 0 ms and again at 100 ms toggles once, at 350 ms.
constexpr Duration key_pause = 250ms, hold_time = 5s;

}  // namespace

void CheatMenuTapListener::OnInitialise() {
  const auto toggle = [this] { cheat_menu_->SetEnabled(!cheat_menu_->IsEnabled()); };
  const auto went_down = [this](Unit) { return input_->WentDown(Key::F12) && AreCheatsAllowed(); };
  (EveryFrame() | Filter(went_down) | Debounce(key_pause)).Subscribe(toggle).AddTo(subscriptions_);

  const auto is_touched = [this](Unit) { return input_->TouchCount() > 0 && AreCheatsAllowed(); };
  // Lifting the last finger switches to Never and so drops the timer: 4 seconds of touch do
  // nothing. A second finger does not restart it, since is_touched stays true.
  const auto wait = [](bool is_held) { return is_held ? Timer(hold_time) : Never<Unit>(); };
  (EveryFrame() | Map(is_touched) | Distinct() | SwitchMap(wait)).Subscribe(toggle).AddTo(subscriptions_);
}

bool CheatMenuTapListener::AreCheatsAllowed() const {
  return game_config_->Current().debug_enabled || device_->Facts().is_debug_build;
}

}  // namespace OrvikGames::Tamsic
