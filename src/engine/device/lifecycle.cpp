/*
 * Passes changes of pause and focus on to listeners and ends the program in steps. A signal only
 * sets a flag, which the next Update() turns into Quit(). Update() then tells the quit listeners
 * once, and HasEnded() turns true when the last of them lets go.
 */
#include "engine/device/lifecycle.h"

#include <csignal>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {
namespace {

std::atomic<bool> signal_came = false;
static_assert(std::atomic<bool>::is_always_lock_free, "A signal handler may not lock.");

}  // namespace

void Lifecycle::SetPaused(bool paused) {
  if (std::exchange(is_paused_, paused) == paused) return;
  paused_listeners_.Each([&](const auto& listener) { Log::Guard([&] { listener(is_paused_); }); });
}

void Lifecycle::SetFocused(bool focused) {
  if (std::exchange(is_focused_, focused) == focused) return;
  focused_listeners_.Each([&](const auto& listener) { Log::Guard([&] { listener(is_focused_); }); });
}

void Lifecycle::GoToBackground() {
  if (minimise_.IsEmpty()) {
    SetFocused(false);
    SetPaused(true);
  }
  minimise_.Each([](const auto& minimise) { Log::Guard(minimise); });
}

Subscription Lifecycle::QuitOnSignals() {
  struct sigaction note {};
  note.sa_handler = [](int) { signal_came = true; };
  note.sa_flags = SA_RESTART | static_cast<int>(SA_RESETHAND);
  struct sigaction old_interrupt {
  }, old_terminate{};
  sigaction(SIGINT, &note, &old_interrupt);
  sigaction(SIGTERM, &note, &old_terminate);
  return Subscription([=] {
    sigaction(SIGINT, &old_interrupt, nullptr);
    sigaction(SIGTERM, &old_terminate, nullptr);
  });
}

void Lifecycle::Update() {
  if (signal_came.exchange(false)) Quit();
  if (!quit_asked_ || std::exchange(is_quitting_, true)) return;
  // The deleter runs even for a null pointer, once the last copy is gone; if no listener keeps
  // one, that is when Update() returns. It shares has_ended_, so a copy may outlive the Lifecycle.
  const Shared<void> unfinished(nullptr, [has_ended = has_ended_](void*) { *has_ended = true; });
  quit_listeners_.Each([&](const auto& listener) { Log::Guard([&] { listener(unfinished); }); });
}

}  // namespace OrvikGames::Tamsic
