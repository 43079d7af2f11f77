#pragma once

#include <algorithm>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// Callbacks that come and go from any thread, also while they are being called. Who was added during a call waits for
// the next one; who was removed is not called any more.
template <class... Args>
class Listeners {
 public:
  using Callback = std::function<void(Args...)>;

  Subscription Add(Callback callback) {
    auto entry = std::make_shared<Entry>(std::move(callback));
    state_->Change([&](List& list) { list.push_back(entry); });
    return Subscription([entry, state = state_] {
      entry->alive = false;
      state->Change([&](List& list) { std::erase(list, entry); });
    });
  }

  bool IsEmpty() const { return state_->Get()->empty(); }

  // Hands each callback to `call`, which runs it and deals with what it throws.
  template <class Call>
  void Each(Call call) const {
    const auto list = state_->Get();
    for (const auto& entry : *list) {
      if (entry->alive) call(entry->callback);
    }
  }

 private:
  struct Entry {
    explicit Entry(Callback callback) : callback(std::move(callback)) {}
    const Callback callback;
    std::atomic<bool> alive = true;
  };
  using List = std::vector<Shared<Entry>>;

  // Outlives this object for as long as a subscription needs it.
  struct State {
    // A call under way goes on over the list that it began with.
    template <class Edit>
    void Change(Edit edit) {
      Shared<const List> old;  // destroyed after the lock is free, since captures may call back in
      const std::lock_guard lock(mutex);
      auto changed = std::make_shared<List>(*list);
      edit(*changed);
      old = std::exchange(list, std::move(changed));
    }
    Shared<const List> Get() const {
      const std::lock_guard lock(mutex);
      return list;
    }

    mutable std::mutex mutex;
    Shared<const List> list = std::make_shared<List>();
  };

  Shared<State> state_ = std::make_shared<State>();
};

}  // namespace OrvikGames::Tamsic
