#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace OrvikGames::Tamsic {

// A callback field of a model: what happens when the player presses, picks or closes something. It holds any number of
// listeners, called in the order in which they were added. Copies are cheap and independent.
template <class... Args>
class Delegate {
 public:
  using Listener = std::function<void(Args...)>;

  Delegate() = default;
  Delegate(Listener listener) { *this += std::move(listener); }  // NOLINT: a model's field is set from a lambda
  template <class F>
  requires std::invocable<F&, Args...> &&(!std::same_as<std::remove_cvref_t<F>, Delegate>)Delegate(F listener)
      : Delegate(Listener(std::move(listener))) {}  // NOLINT

  Delegate& operator+=(Listener listener) {
    if (!listener) return *this;
    auto listeners =
        listeners_ ? std::make_shared<std::vector<Listener>>(*listeners_) : std::make_shared<std::vector<Listener>>();
    listeners->push_back(std::move(listener));
    listeners_ = std::move(listeners);
    return *this;
  }

  void Clear() { listeners_.reset(); }
  explicit operator bool() const { return listeners_ != nullptr; }

  // A listener may replace or clear the list, or destroy its model: the call goes on over the listeners it began with.
  void operator()(Args... args) const {
    const auto listeners = listeners_;
    if (!listeners) return;
    for (const Listener& listener : *listeners) listener(args...);
  }

 private:
  std::shared_ptr<const std::vector<Listener>> listeners_;
};

}  // namespace OrvikGames::Tamsic
