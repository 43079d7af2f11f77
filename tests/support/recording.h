/*
 * Collects a stream's values, failure and completion in plain members that a test can inspect.
 */
#pragma once

#include <exception>
#include <vector>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Subscribes, and keeps all that the stream says.
template <class T>
struct Recording {
  explicit Recording(const Observable<T>& stream)
      : subscription(stream.Subscribe([this](const T& value) { values.push_back(value); },
                                      [this](const std::exception_ptr& failure) { error = failure; },
                                      [this] { is_completed = true; })) {}
  // The callbacks hold this object's address, so a copy would not receive anything.
  Recording(const Recording&) = delete;

  bool HasEnded() const { return is_completed || error; }

  std::vector<T> values;
  std::exception_ptr error;
  bool is_completed = false;
  // Declared last: a stream may emit while subscribing, when the members above must already be
  // constructed.
  Subscription subscription;
};

}  // namespace OrvikGames::Tamsic
