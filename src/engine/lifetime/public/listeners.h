#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// The untyped half of Listeners: who is on the list, whatever they are called with.
class ListenerList {
 public:
  struct Entry {
    virtual ~Entry() = default;
    std::atomic<bool> alive = true;
  };
  using Entries = std::vector<Shared<Entry>>;

  ListenerList();

  // The subscription does not hold the entry, so a list that goes frees its callbacks.
  Subscription Add(const Shared<Entry>& entry);
  // A call under way goes on over the list that it began with.
  Shared<const Entries> Get() const;

 private:
  class State;
  class Place;

  Shared<State> state_;
};

// Callbacks that come and go from any thread, also while they are being called. Who was added during a call waits for
// the next one; who was removed is not called any more.
template <class... Args>
class Listeners {
 public:
  using Callback = std::function<void(Args...)>;

  Subscription Add(Callback callback) { return list_.Add(std::make_shared<Entry>(std::move(callback))); }
  bool IsEmpty() const { return list_.Get()->empty(); }

  // Hands each callback to `call`, which runs it and deals with what it throws.
  template <class Call>
  void Each(Call call) const {
    const auto entries = list_.Get();
    for (const auto& entry : *entries) {
      if (entry->alive) call(static_cast<const Entry&>(*entry).callback);
    }
  }

 private:
  struct Entry final : ListenerList::Entry {
    explicit Entry(Callback callback) : callback(std::move(callback)) {}
    const Callback callback;
  };

  ListenerList list_;
};

}  // namespace OrvikGames::Tamsic
