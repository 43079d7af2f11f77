/*
 * Sends values and ends to a changing set of observers, even when these publish, join or leave
 * during a delivery. Publish and End work out the event under the mutex and hand it to Deliver,
 * which calls the observers with the mutex released. An event that arrives meanwhile waits its
 * turn, so events go out one after another in the order of their versions. Connect first gives a
 * newcomer what the subject has kept for it, depending on its Keeps mode, and then lets it listen.
 * The list of entries is copied when it must change under a running delivery.
 */
#include "engine/reactive/subject.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <list>
#include <mutex>
#include <vector>

namespace OrvikGames::Tamsic {
namespace {

// A value, an end, or a last value with its end.
struct Event {
  // The place in the order of publishing. Entry compares it with the count at which its observer
  // came.
  std::uint64_t version = 0;
  Boxed value;
  bool is_end = false;
  std::exception_ptr error;

  void TellTo(ObserverCore& observer) const {
    // One event can carry both, as the end of a Keeps::LastAtEnd subject does, and then the value
    // has to come before the end.
    if (value) observer.OnNext(value.get());
    if (is_end) observer.OnEnd(error);
  }
};

class SubjectState final : public SubjectCore, public std::enable_shared_from_this<SubjectState> {
 public:
  SubjectState(Keeps keeps, Boxed initial) : keeps_(keeps), newest_(std::move(initial)) {}

  void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override;
  void Publish(Boxed value) override;
  void End(const std::exception_ptr& error) override;
  void Dispose() override;
  void Abandon() override;
  Boxed Newest() const override;
  bool HasObservers() const override;
  bool HasEnded() const override;

 private:
  class Entry;
  class Place;
  struct Slot {
    ObserverCore* observer;  // at hand, so that a delivery need not look into the entry
    Shared<Entry> entry;
  };
  using Entries = std::vector<Slot>;

  std::list<Event> TakeKept();
  Boxed LastValue() const;
  void Deliver(std::unique_lock<std::mutex> lock, Event event);
  void Remove(const Shared<Entry>& entry);
  Entries& EditableEntries();

  const Keeps keeps_;
  mutable std::mutex mutex_;
  // Publish writes this for Keeps::Newest and Keeps::LastAtEnd; otherwise it stays at the initial
  // value until Dispose.
  Boxed newest_;
  // Filled under Keeps::Unheard while there are no entries. The first observer to come takes all
  // of it.
  std::list<Event> unheard_;
  bool ended_ = false;
  bool disposed_ = false;
  bool abandoned_ = false;
  std::exception_ptr error_;
  // Counts what was published, so that a newcomer does not hear again what it was given when it came.
  std::uint64_t version_ = 0;
  Shared<Entries> entries_ = std::make_shared<Entries>();
  // A delivery under way: it goes on over the entries that it began with, and then takes what waits.
  bool delivering_ = false;
  // Just compared with entries_, to tell whether the current list is the one being walked.
  const Entries* delivered_entries_ = nullptr;
  std::list<Event> waiting_;
  // Whether the entries must be asked before they are told, since one of them has come or left or is still joining.
  std::atomic<bool> must_ask_ = false;
  // Newcomers still inside Join. While there are any, a new delivery starts with must_ask_ set.
  int joining_ = 0;
};

// One observer of the subject.
class SubjectState::Entry final {
 public:
  Entry(Shared<ObserverCore> observer, std::uint64_t version, std::list<Event> kept)
      : observer_(std::move(observer)),
        version_(version),
        state_(kept.empty() ? State::Listening : State::Joining),
        missed_(std::move(kept)) {}

  void Tell(SubjectState& subject, const Event& event) {
    // An observer that came at version 5, while event 5 was still going out, skips 5 and hears 6.
    if (event.version <= version_) return;
    if (state_ != State::Listening) {
      // The state is read again under the mutex, since Join may have turned it to Listening in
      // between. An event put into missed_ after that would stay there unheard.
      const std::lock_guard lock(subject.mutex_);
      if (state_ == State::Joining) missed_.push_back(event);
      if (state_ != State::Listening) return;
    }
    event.TellTo(*observer_);
  }

  // Gives a newcomer what was kept for it. What is published meanwhile, perhaps by the newcomer itself, comes after it.
  void Join(SubjectState& subject) {
    std::list<Event> next;
    std::unique_lock lock(subject.mutex_);
    for (; state_ == State::Joining && !missed_.empty(); lock.lock()) {
      // One event at a time is taken out and told with the mutex free. next is cleared before the
      // loop locks again, so its value is let go unlocked too.
      next.splice(next.begin(), missed_, missed_.begin());
      lock.unlock();
      next.front().TellTo(*observer_);
      next.clear();
    }
    // Done under the same lock that found missed_ empty, so no event can fall between the two. An
    // observer that left during the loop stays Gone.
    if (state_ == State::Joining) state_ = State::Listening;
    --subject.joining_;
  }

  void Leave() { state_ = State::Gone; }

 private:
  enum class State { Joining, Listening, Gone };

  const Shared<ObserverCore> observer_;
  const std::uint64_t version_;
  std::atomic<State> state_;
  std::list<Event> missed_;
};

// Where a subscription leaves the subject.
class SubjectState::Place final : public IDisposable {
 public:
  Place(std::weak_ptr<SubjectState> subject, std::weak_ptr<Entry> entry)
      : subject_(std::move(subject)), entry_(std::move(entry)) {}

  void Dispose() override {
    // This pointer outlasts the call to Remove, so the entry and its observer are not destroyed
    // under the subject's mutex.
    const auto entry = entry_.lock();
    if (left_.exchange(true) || !entry) return;
    // The state changes before the list does: a running delivery may be walking an older list that
    // still has this entry, and the state is what stops it there.
    entry->Leave();
    if (const auto subject = subject_.lock()) subject->Remove(entry);
  }
  bool IsDisposed() const override { return left_ || entry_.expired(); }

 private:
  const std::weak_ptr<SubjectState> subject_;
  const std::weak_ptr<Entry> entry_;
  std::atomic<bool> left_ = false;
};

void SubjectState::Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) {
  std::unique_lock lock(mutex_);
  std::list<Event> kept = TakeKept();
  const bool must_join = !kept.empty();
  joining_ += must_join;
  // Taken before the move below empties the pointer.
  ObserverCore* const told = observer.get();
  const auto entry = std::make_shared<Entry>(std::move(observer), version_, std::move(kept));
  // A subject that is over gets no new entry; the newcomer hears just what was kept, such as the
  // end.
  if (!ended_ && !disposed_ && !abandoned_) EditableEntries().push_back({told, entry});
  lock.unlock();
  // Added before Join, so that the observer can already leave while it is being told what was
  // kept.
  subscription->Add(std::make_shared<Place>(weak_from_this(), entry));
  if (must_join) entry->Join(*this);
}

// What an observer that comes now is to hear at once.
std::list<Event> SubjectState::TakeKept() {
  std::list<Event> kept;
  const auto keep = [&](Boxed value, bool is_end, std::exception_ptr error) {
    kept.push_back({.version = version_, .value = std::move(value), .is_end = is_end, .error = std::move(error)});
  };
  if (disposed_) {
    keep(nullptr, true, std::make_exception_ptr(DisposedError()));
    return kept;
  }
  // Swapped out, so a second newcomer does not hear these again. If the subject has ended, the end
  // is put behind them.
  kept.swap(unheard_);
  if (ended_) {
    keep(LastValue(), true, error_);
  } else if (keeps_ == Keeps::Newest && newest_) {
    keep(newest_, false, nullptr);
  }
  return kept;
}

Boxed SubjectState::LastValue() const {
  // After an error there is no last value, just the error.
  return keeps_ == Keeps::LastAtEnd && !error_ ? newest_ : nullptr;
}

void SubjectState::Publish(Boxed value) {
  Boxed former;  // freed after the lock, since a value may hold subscriptions of its own
  std::unique_lock lock(mutex_);
  if (ended_ || disposed_) return;
  if (keeps_ == Keeps::Newest || keeps_ == Keeps::LastAtEnd) former = std::exchange(newest_, value);
  // Nothing goes out until End, which picks up newest_ through LastValue.
  if (keeps_ == Keeps::LastAtEnd) return;
  Event event{.version = ++version_, .value = std::move(value), .is_end = false, .error = nullptr};
  if (keeps_ == Keeps::Unheard && entries_->empty()) return unheard_.push_back(std::move(event));
  Deliver(std::move(lock), std::move(event));
}

void SubjectState::End(const std::exception_ptr& error) {
  std::unique_lock lock(mutex_);
  if (ended_ || disposed_) return;
  ended_ = true;
  // Must be set before LastValue is called below, as that looks at error_.
  error_ = error;
  Deliver(std::move(lock), {.version = ++version_, .value = LastValue(), .is_end = true, .error = error});
}

void SubjectState::Deliver(std::unique_lock<std::mutex> lock, Event event) {
  // This also happens when an observer publishes from inside a delivery. If it sends 2 while 1 is
  // going out, 2 is put in waiting_ and the call returns at once; 2 follows when the walk for 1 is
  // over.
  if (delivering_) return waiting_.push_back(std::move(event));
  const auto self = shared_from_this();  // an observer may destroy the subject
  delivering_ = true;
  must_ask_ = joining_ > 0;
  Shared<Entries> entries;
  for (std::list<Event> next;;) {
    // An end takes the whole list with it, so the observers are let go once they have been told.
    entries = event.is_end ? std::exchange(entries_, std::make_shared<Entries>()) : entries_;
    delivered_entries_ = entries.get();
    lock.unlock();
    for (const Slot& slot : *entries) {
      // Read anew for each slot, since a call to one observer can make another leave. While it is
      // false, nobody is joining or has left, and the entry's checks can be skipped.
      if (must_ask_) {
        slot.entry->Tell(*this, event);
      } else {
        event.TellTo(*slot.observer);
      }
    }
    // All three are let go while the mutex is free, because destructors of observers and values
    // may call back into the subject.
    entries.reset();
    next.clear();
    event = {};
    lock.lock();
    if (waiting_.empty()) break;
    next.splice(next.begin(), waiting_, waiting_.begin());
    event = std::move(next.front());
  }
  delivered_entries_ = nullptr;
  delivering_ = false;
  // Abandon left the list to this delivery. The entries are freed on return, after the unlock.
  if (abandoned_) entries = std::exchange(entries_, std::make_shared<Entries>());
  lock.unlock();
}

void SubjectState::Dispose() {
  // These three are declared ahead of the lock, so what they take over is freed after it is
  // released.
  Shared<Entries> entries;
  Boxed newest;
  std::list<Event> unheard;
  const std::lock_guard lock(mutex_);
  disposed_ = true;
  newest.swap(newest_);
  unheard.swap(unheard_);
  entries = std::exchange(entries_, std::make_shared<Entries>());
  // The observers are cut off without hearing an end. A newcomer gets a DisposedError from
  // TakeKept.
  for (const Slot& slot : *entries) slot.entry->Leave();
  must_ask_ = true;
}

void SubjectState::Abandon() {
  Shared<Entries> entries;
  const std::lock_guard lock(mutex_);
  abandoned_ = true;
  // A running delivery and the events that wait behind it still need the list; Deliver drops it
  // when it is done.
  if (!delivering_) entries = std::exchange(entries_, std::make_shared<Entries>());
}

Boxed SubjectState::Newest() const {
  const std::lock_guard lock(mutex_);
  return newest_;
}

bool SubjectState::HasObservers() const {
  const std::lock_guard lock(mutex_);
  // False once the delivery of an end has begun, since that takes the list away.
  return !entries_->empty();
}

bool SubjectState::HasEnded() const {
  const std::lock_guard lock(mutex_);
  // Turns true as soon as End is called, perhaps before the observers have heard of it.
  return ended_ || disposed_;
}

void SubjectState::Remove(const Shared<Entry>& entry) {
  const std::lock_guard lock(mutex_);
  std::erase_if(EditableEntries(), [&](const Slot& slot) { return slot.entry == entry; });
}

SubjectState::Entries& SubjectState::EditableEntries() {
  // Needs mutex_ held. A list being walked is left as it is and a copy takes its place; later
  // edits during the same walk find that entries_ differs from delivered_entries_ and change the
  // copy directly.
  must_ask_ = true;
  if (entries_.get() == delivered_entries_) entries_ = std::make_shared<Entries>(*entries_);
  return *entries_;
}

}  // namespace

Shared<SubjectCore> SubjectCore::Make(Keeps keeps, Boxed initial) {
  return std::make_shared<SubjectState>(keeps, std::move(initial));
}

Shared<SubjectCore> PublishingEnd(Shared<SubjectCore> subject) {
  // The result points to the same subject but has a count of its own. When its last copy goes, the
  // deleter calls Abandon, while the subject lives on for whoever else holds it.
  SubjectCore* const target = subject.get();
  return {target, [subject = std::move(subject)](SubjectCore*) { subject->Abandon(); }};
}

Shared<ObserverCore> FeedSubject(Shared<SubjectCore> subject, BoxValue box) {
  class Feed final : public ObserverCore {
   public:
    Feed(Shared<SubjectCore> subject, BoxValue box) : subject_(std::move(subject)), box_(box) {}
    // Boxed, because the subject may hold the value in newest_, unheard_ or waiting_ after this
    // call has returned.
    void OnNext(const void* value) noexcept override { subject_->Publish(box_(value)); }
    void OnError(const std::exception_ptr& error) noexcept override { subject_->End(error); }
    void OnCompleted() noexcept override { subject_->End(nullptr); }

   private:
    const Shared<SubjectCore> subject_;
    const BoxValue box_;
  };
  return std::make_shared<Feed>(std::move(subject), box);
}

}  // namespace OrvikGames::Tamsic
