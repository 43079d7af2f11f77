#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <utility>

#include "engine/lifetime/listeners.h"

namespace OrvikGames::Tamsic {

// Whether the player sees the program, and how it ends. The window reports what happens to it, or a test in its place;
// services listen, and are called in the order in which they came. Belongs to the main thread, but for Quit().
//
//     const Subscription signals = lifecycle.QuitOnSignals();
//     while (!lifecycle.HasEnded()) loop.RunFrame();  // whose event phase calls lifecycle.Update()
class Lifecycle final {
 public:
  // The program is paused while it is minimised or otherwise in the background.
  Subscription OnPaused(std::function<void(bool paused)> listener) {
    return paused_listeners_.Add(std::move(listener));
  }
  Subscription OnFocused(std::function<void(bool focused)> listener) {
    return focused_listeners_.Add(std::move(listener));
  }
  // The program goes on until every copy of `unfinished` is gone: who has something to finish, such as a last save,
  // keeps one until then.
  Subscription OnQuit(std::function<void(Shared<void> unfinished)> listener) {
    return quit_listeners_.Add(std::move(listener));
  }

  bool IsPaused() const { return is_paused_; }
  bool IsFocused() const { return is_focused_; }
  void SetPaused(bool paused);
  void SetFocused(bool focused);

  // Gives the screen back to the other programs and keeps running.
  void GoToBackground();
  // How the window does that; it then reports the pause. Without a window the program is paused at once.
  Subscription OnGoToBackground(std::function<void()> minimise) { return minimise_.Add(std::move(minimise)); }

  // From any thread: ends the program, beginning with the next frame.
  void Quit() { quit_asked_ = true; }
  // Quits when the user or the system asks the process to end. Should it hang, asking again ends it at once.
  Subscription QuitOnSignals();
  // Called once a frame: tells the listeners if somebody wants to quit.
  void Update();
  // Whether all listeners have heard of the end and finished.
  bool HasEnded() const { return *has_ended_; }

 private:
  Listeners<bool> paused_listeners_, focused_listeners_;
  Listeners<Shared<void>> quit_listeners_;
  Listeners<> minimise_;
  bool is_paused_ = false, is_focused_ = true, is_quitting_ = false;
  std::atomic<bool> quit_asked_ = false;
  const Shared<std::atomic<bool>> has_ended_ = std::make_shared<std::atomic<bool>>(false);
};

}  // namespace OrvikGames::Tamsic
