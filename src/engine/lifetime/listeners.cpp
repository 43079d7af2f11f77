/*
 * Keeps a list of listeners that can be changed while somebody goes through it. A change copies
 * the entries under a lock, edits the copy and puts it in place of the old list, so a list that
 * Get() has handed out keeps its entries. Add() returns a subscription whose Place refers weakly
 * to both list and entry, and so keeps neither alive.
 */
#include "engine/lifetime/listeners.h"

#include <mutex>

namespace OrvikGames::Tamsic {

class ListenerList::State {
 public:
  template <class Edit>
  void Change(Edit edit) {
    Shared<const Entries> old;  // destroyed after the lock is free, since captures may call back in
    const std::lock_guard lock(mutex_);
    auto changed = std::make_shared<Entries>(*entries_);
    edit(*changed);
    old = std::exchange(entries_, std::move(changed));
  }
  Shared<const Entries> Get() const {
    const std::lock_guard lock(mutex_);
    return entries_;
  }

 private:
  mutable std::mutex mutex_;
  Shared<const Entries> entries_ = std::make_shared<Entries>();
};

class ListenerList::Place final : public IDisposable {
 public:
  Place(std::weak_ptr<State> list, std::weak_ptr<Entry> entry) : list_(std::move(list)), entry_(std::move(entry)) {}

  void Dispose() override {
    const auto entry = entry_.lock();
    // The exchange lets only the first of several calls remove the entry, even from different
    // threads.
    if (removed_.exchange(true) || !entry) return;
    // Lists handed out earlier still hold the entry, so it is marked as well as erased.
    entry->alive = false;
    if (const auto list = list_.lock()) list->Change([&](Entries& entries) { std::erase(entries, entry); });
  }
  // Never holds the entry, which would then be freed wherever somebody happens to ask.
  bool IsDisposed() const override { return removed_ || entry_.expired(); }

 private:
  const std::weak_ptr<State> list_;
  const std::weak_ptr<Entry> entry_;
  std::atomic<bool> removed_ = false;
};

ListenerList::ListenerList() : state_(std::make_shared<State>()) {}

Subscription ListenerList::Add(const Shared<Entry>& entry) {
  state_->Change([&](Entries& entries) { entries.push_back(entry); });
  return Subscription(std::make_shared<Place>(state_, entry));
}

Shared<const ListenerList::Entries> ListenerList::Get() const {
  return state_->Get();
}

}  // namespace OrvikGames::Tamsic
