/*
 * Ties stop tokens to subscriptions, so that a callback or a whole stop source ends with its
 * owner.
 */
#include "engine/tasks/cancellation.h"

#include <memory>
#include <utility>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {

Subscription OnStop(const std::stop_token& token, std::function<void()> callback) {
  // What the callback holds must last until it returns, even if it ends its own subscription.
  auto run = [callback = std::make_shared<const std::function<void()>>(std::move(callback))] {
    const auto running = callback;
    Log::Guard(*running);
  };
  using Registration = std::stop_callback<decltype(run)>;
  // A std::stop_callback can be neither copied nor moved, hence the pointer. If the token has
  // already stopped, its constructor runs the callback right here.
  return Subscription([registration = std::make_unique<Registration>(token, std::move(run))]() mutable {  //
    registration.reset();
  });
}

std::stop_source LinkedStopSource(std::initializer_list<std::stop_token> parents, Subscriptions& owner) {
  std::stop_source source;
  // Copies of a stop source share one state, so this stops the one that is returned.
  const auto stop = [source] { source.request_stop(); };
  for (const std::stop_token& parent : parents) OnStop(parent, stop).AddTo(owner);
  Subscription(stop).AddTo(owner);
  return source;
}

}  // namespace OrvikGames::Tamsic
