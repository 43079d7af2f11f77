#include "engine/reactive/subject.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <vector>

namespace OrvikGames::Tamsic {
namespace {

// A value, an end, or a last value with its end.
struct Event {
  std::uint64_t version = 0;
  Boxed value;
  bool is_end = false;
  std::exception_ptr error;

  void TellTo(ObserverCore& observer) const {
    if (value) observer.OnNext(value.get());
    if (is_end) TellEnd(observer, error);
  }
  static void TellEnd(ObserverCore& observer, const std::exception_ptr& error) {
    error ? observer.OnError(error) : observer.OnCompleted();
  }
};

class SubjectState final : public SubjectCore, public std::enable_shared_from_this<SubjectState> {
 public:
  SubjectState(Keeps keeps, Boxed initial) : keeps_(keeps), newest_(std::move(initial)) {}

  Shared<IDisposable> Subscribe(Shared<ObserverCore> observer) override;
  void Publish(Boxed value) override;
  void End(const std::exception_ptr& error) override;
  void Dispose() override;
  Boxed Newest() const override;
  bool HasObservers() const override;

 private:
  class Entry;
  using Entries = std::vector<Shared<Entry>>;

  void Deliver(std::unique_lock<std::mutex> lock, Event event);
  Entries& EditableEntries();

  const Keeps keeps_;
  mutable std::mutex mutex_;
  Boxed newest_;
  bool ended_ = false;
  bool disposed_ = false;
  std::exception_ptr error_;
  // Counts what was published, so that a newcomer does not hear again what it was given when it came.
  std::uint64_t version_ = 0;
  Shared<Entries> entries_ = std::make_shared<Entries>();
  // A delivery under way: it goes on over the entries that it began with, and then takes what waits.
  bool delivering_ = false;
  const Entries* delivered_entries_ = nullptr;
  std::vector<Event> waiting_;
};

// One observer of the subject.
class SubjectState::Entry final : public IDisposable {
 public:
  Entry(std::weak_ptr<SubjectState> subject, Shared<ObserverCore> observer, std::uint64_t version, bool joining)
      : subject_(std::move(subject)),
        observer_(std::move(observer)),
        version_(version),
        state_(joining ? State::Joining : State::Listening) {}

  void Tell(SubjectState& subject, const Event& event) {
    if (event.version <= version_) return;
    if (state_ != State::Listening) {
      const std::lock_guard lock(subject.mutex_);
      if (state_ == State::Joining) missed_.push_back(event);
      if (state_ != State::Listening) return;
    }
    event.TellTo(*observer_);
  }

  // Gives a newcomer the present value. What is published meanwhile, perhaps by the newcomer itself, comes after it.
  void Join(SubjectState& subject, const Boxed& present) {
    observer_->OnNext(present.get());
    std::unique_lock lock(subject.mutex_);
    while (state_ == State::Joining && !missed_.empty()) {
      const auto missed = std::exchange(missed_, {});
      lock.unlock();
      for (const Event& event : missed) event.TellTo(*observer_);
      lock.lock();
    }
    if (state_ == State::Joining) state_ = State::Listening;
  }

  void Silence() { state_ = State::Gone; }

  void Dispose() override {
    const auto subject = subject_.lock();
    if (!subject) return Silence();
    Shared<Entry> self;  // freed after the lock, with all that the observer holds
    const std::lock_guard lock(subject->mutex_);
    Silence();
    Entries& entries = subject->EditableEntries();
    const auto place = std::find_if(entries.begin(), entries.end(), [&](const auto& e) { return e.get() == this; });
    if (place == entries.end()) return;
    self = std::move(*place);
    entries.erase(place);
  }
  bool IsDisposed() const override { return state_ == State::Gone; }

 private:
  enum class State { Joining, Listening, Gone };

  const std::weak_ptr<SubjectState> subject_;
  const Shared<ObserverCore> observer_;
  const std::uint64_t version_;
  std::atomic<State> state_;
  std::vector<Event> missed_;
};

Shared<IDisposable> SubjectState::Subscribe(Shared<ObserverCore> observer) {
  std::unique_lock lock(mutex_);
  if (disposed_ || ended_) {
    const Boxed last = keeps_ == Keeps::LastAtEnd && !error_ ? newest_ : nullptr;
    const auto error = disposed_ ? std::make_exception_ptr(DisposedError()) : error_;
    lock.unlock();
    if (last) observer->OnNext(last.get());
    Event::TellEnd(*observer, error);
    return nullptr;
  }
  const Boxed present = keeps_ == Keeps::Newest ? newest_ : nullptr;
  const auto entry = std::make_shared<Entry>(weak_from_this(), std::move(observer), version_, present != nullptr);
  EditableEntries().push_back(entry);
  lock.unlock();
  if (present) entry->Join(*this, present);
  return entry;
}

void SubjectState::Publish(Boxed value) {
  Boxed former = value;  // freed after the lock, since a value may hold subscriptions of its own
  std::unique_lock lock(mutex_);
  if (ended_ || disposed_) return;
  former.swap(newest_);
  if (keeps_ == Keeps::LastAtEnd) return;
  Deliver(std::move(lock), {.version = ++version_, .value = std::move(value), .is_end = false, .error = nullptr});
}

void SubjectState::End(const std::exception_ptr& error) {
  std::unique_lock lock(mutex_);
  if (ended_ || disposed_) return;
  ended_ = true;
  error_ = error;
  const Boxed last = keeps_ == Keeps::LastAtEnd && !error ? newest_ : nullptr;
  Deliver(std::move(lock), {.version = ++version_, .value = last, .is_end = true, .error = error});
}

void SubjectState::Deliver(std::unique_lock<std::mutex> lock, Event event) {
  if (delivering_) {
    waiting_.push_back(std::move(event));
    return;
  }
  const auto self = shared_from_this();  // an observer may destroy the subject
  delivering_ = true;
  for (;;) {
    Shared<Entries> entries = event.is_end ? std::exchange(entries_, std::make_shared<Entries>()) : entries_;
    delivered_entries_ = entries.get();
    lock.unlock();
    for (const auto& entry : *entries) entry->Tell(*this, event);
    entries.reset();
    event = {};
    lock.lock();
    if (waiting_.empty()) break;
    event = std::move(waiting_.front());
    waiting_.erase(waiting_.begin());
  }
  delivered_entries_ = nullptr;
  delivering_ = false;
  lock.unlock();
}

void SubjectState::Dispose() {
  Shared<Entries> entries;
  Boxed newest;
  const std::lock_guard lock(mutex_);
  disposed_ = true;
  newest.swap(newest_);
  entries = std::exchange(entries_, std::make_shared<Entries>());
  for (const auto& entry : *entries) entry->Silence();
}

Boxed SubjectState::Newest() const {
  const std::lock_guard lock(mutex_);
  return newest_;
}

bool SubjectState::HasObservers() const {
  const std::lock_guard lock(mutex_);
  return !entries_->empty();
}

SubjectState::Entries& SubjectState::EditableEntries() {
  if (entries_.get() == delivered_entries_) entries_ = std::make_shared<Entries>(*entries_);
  return *entries_;
}

}  // namespace

Shared<SubjectCore> SubjectCore::Make(Keeps keeps, Boxed initial) {
  return std::make_shared<SubjectState>(keeps, std::move(initial));
}

Shared<ObserverCore> FeedSubject(Shared<SubjectCore> subject, BoxValue box) {
  class Feed final : public ObserverCore {
   public:
    Feed(Shared<SubjectCore> subject, BoxValue box) : subject_(std::move(subject)), box_(box) {}
    void OnNext(const void* value) noexcept override { subject_->Publish(box_(value)); }
    void OnError(const std::exception_ptr& error) noexcept override { subject_->End(error); }
    void OnCompleted() noexcept override { subject_->End(nullptr); }
    void Dispose() override {}

   private:
    const Shared<SubjectCore> subject_;
    const BoxValue box_;
  };
  return std::make_shared<Feed>(std::move(subject), box);
}

}  // namespace OrvikGames::Tamsic
