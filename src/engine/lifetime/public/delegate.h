#pragma once

#include <algorithm>
#include <concepts>
#include <functional>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// A callback field of a model: what happens when the player presses, picks or closes something. It holds any number of
// listeners, called in the order in which they were added. Copies are cheap and independent.
template <class... Args>
class Delegate {
 public:
  using Listener = std::function<void(Args...)>;

  Delegate() = default;
  Delegate(Listener listener) { *this += std::move(listener); }
  template <std::invocable<Args...> F>
  Delegate(F listener) : Delegate(Listener(std::move(listener))) {}

  Delegate& operator+=(Listener listener) {
    if (listener) Append(std::make_shared<Place>(std::make_shared<const Listener>(std::move(listener))));
    return *this;
  }
  // For a listener that goes before the model does. It goes from all copies that were made meanwhile.
  Subscription Add(Listener listener) {
    auto place = std::make_shared<Place>(std::make_shared<const Listener>(std::move(listener)));
    Append(place);
    return Subscription([place = std::weak_ptr(place)] {
      if (const auto left = place.lock()) left->reset();
    });
  }

  void Clear() { places_.reset(); }
  explicit operator bool() const { return places_ && std::any_of(places_->begin(), places_->end(), IsTaken); }

  // A listener may replace or clear the list, or destroy its model: the call goes on over the listeners it began with.
  void operator()(Args... args) const {
    const auto places = places_;
    if (!places) return;
    for (const auto& place : *places) {
      if (const auto listener = *place) (*listener)(args...);
    }
  }

 private:
  using Place = Shared<const Listener>;  // empty once its subscription has ended
  using Places = std::vector<Shared<Place>>;

  static bool IsTaken(const Shared<Place>& place) { return *place != nullptr; }

  void Append(Shared<Place> place) {
    auto places = std::make_shared<Places>();
    if (places_) std::copy_if(places_->begin(), places_->end(), std::back_inserter(*places), IsTaken);
    places->push_back(std::move(place));
    places_ = std::move(places);
  }

  Shared<const Places> places_;
};

}  // namespace OrvikGames::Tamsic
