#pragma once

#include <mutex>
#include <optional>
#include <utility>

namespace OrvikGames::Tamsic {

// Takes one result from thread to thread. Of several results the first one counts.
template <class T>
class Handover {
 public:
  void Give(T result) {
    const std::lock_guard lock(mutex_);
    if (std::exchange(given_, true)) return;
    result_ = std::move(result);
  }

  std::optional<T> Take() {
    const std::lock_guard lock(mutex_);
    return std::exchange(result_, std::nullopt);
  }

 private:
  std::mutex mutex_;
  std::optional<T> result_;
  bool given_ = false;
};

}  // namespace OrvikGames::Tamsic
