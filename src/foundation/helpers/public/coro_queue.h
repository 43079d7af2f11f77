#pragma once

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <utility>

#include "engine/routines/waits.h"

namespace OrvikGames::Tamsic {

// Turns events into a sequence that a routine works through at its own pace:
//
//   for (;;) {
//     co_await dialogs_;  // goes on in the first later frame in which there is something
//     co_await Show(dialogs_.Pop());
//   }
template <class T>
class CoroQueue final : public RoutineWait {
 public:
  bool KeepWaiting() const { return items_.empty(); }
  const std::deque<T>& Queue() const { return items_; }
  std::size_t Count() const { return items_.size(); }

  void Push(T item) { items_.push_back(std::move(item)); }
  void Clear() { items_.clear(); }

  // The oldest item; there must be one.
  T Pop() {
    if (items_.empty()) throw std::logic_error("The queue is empty.");
    return Take(items_.begin());
  }
  // The oldest item that fits, or without one the default value.
  template <class Predicate>
  T Pop(Predicate fits) {
    const auto found = std::ranges::find_if(items_, fits);
    return found == items_.end() ? T() : Take(found);
  }

  bool IsOver() noexcept override { return !KeepWaiting(); }
  bool IsOverAtOnce() noexcept override { return false; }

 private:
  T Take(typename std::deque<T>::iterator place) {
    T item = std::move(*place);
    items_.erase(place);
    return item;
  }

  std::deque<T> items_;
};

}  // namespace OrvikGames::Tamsic
