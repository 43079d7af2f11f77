/*
 * Passes actions from other threads to the main loop until Close. The function given out holds the
 * shared state, not the dispatcher, so it may outlive it.
 */
#include "main_thread_dispatcher.h"

#include <utility>

#include "engine/device/lifecycle.h"
#include "engine/loop/main_loop.h"

namespace OrvikGames::Tamsic {

void MainThreadDispatcher::OnInitialise() {
  state_->loop = loop_;
  quitting_ = lifecycle_->OnQuit([this](const Shared<void>&) { Close(); });
}

void MainThreadDispatcher::Close() {
  const std::lock_guard lock(state_->mutex);
  state_->loop = nullptr;
}

auto MainThreadDispatcher::FromAnyThread() const -> Post {
  return [state = state_](std::function<void()> action) {
    const std::lock_guard lock(state->mutex);
    if (!state->loop) return;
    state->loop->Post([state, action = std::move(action)] {
      // Close may have come since the posting. No lock is needed, as the loop changes only on this
      // thread.
      if (state->loop) action();
    });
  };
}

}  // namespace OrvikGames::Tamsic
