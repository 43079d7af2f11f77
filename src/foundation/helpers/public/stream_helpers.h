#pragma once

#include <optional>
#include <stdexcept>
#include <stop_token>

#include "engine/reactive/operators.h"
#include "engine/reactive/sharing.h"

namespace OrvikGames::Tamsic {

// Drops what is missing and unpacks the rest.
inline auto UnpackNullable() {
  return []<class T>(const Observable<std::optional<T>>& source) {
    return HandleEach<T>(source, [](const std::optional<T>& value, Emit<T> emit) {
      if (value) emit(*value);
    });
  };
}

// What a stream that holds its value says right now; none if it does not say anything yet.
template <class T>
std::optional<T> PresentValue(const Observable<T>& stream) {
  std::optional<T> present;
  const Subscription subscription = stream.Subscribe([&](const T& value) { present = value; });
  return present;
}

// Publishes through a ReliableSubject: what comes before the first observer waits for it.
//
//   updates_ = FetchUpdates() | Reliable() | Connect(subscriptions_);
inline auto Reliable() {
  return []<class T>(const Observable<T>& source) { return Connectable<T>(source, ReliableSubject<T>()); };
}

class CancellationError : public std::runtime_error {
 public:
  explicit CancellationError(std::stop_token token)
      : std::runtime_error("The operation was cancelled."), token(std::move(token)) {}

  std::stop_token token;
};

// Waits for the result of a task, or fails with a CancellationError if the token is stopped first. Work that was handed
// to a worker goes on all the same.
AnyOperator WithCancellation(std::stop_token token);

}  // namespace OrvikGames::Tamsic
