#pragma once

#include <atomic>
#include <mutex>
#include <vector>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// The faults that are switched on, each for its `times` or without end. Any thread may call.
template <class Fault>
class Switchboard final {
 public:
  struct Switch {
    explicit Switch(Fault fault) : fault(std::move(fault)) {}

    const Fault fault;
    std::atomic<bool> is_on = true;
    int strikes = 0;
  };

  Subscription SwitchOn(Fault fault) {
    const auto entry = std::make_shared<Switch>(std::move(fault));
    const std::lock_guard lock(mutex_);
    std::erase_if(switches_, [](const Shared<Switch>& other) { return !other->is_on; });
    switches_.push_back(entry);
    return Subscription([entry] { entry->is_on = false; });
  }

  // The oldest that fits, if any.
  template <class Fits>
  Shared<const Switch> Strike(const Fits& fits) {
    const std::lock_guard lock(mutex_);
    for (const Shared<Switch>& entry : switches_) {
      if (!entry->is_on || entry->strikes == entry->fault.times || !fits(entry->fault)) continue;
      ++entry->strikes;
      return entry;
    }
    return nullptr;
  }

 private:
  std::mutex mutex_;
  std::vector<Shared<Switch>> switches_;
};

}  // namespace OrvikGames::Tamsic
