#pragma once

#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What those hear who subscribe to a subject after it was disposed.
class DisposedError : public std::logic_error {
 public:
  DisposedError() : std::logic_error("The stream was disposed.") {}
};

// State and delivery of all subjects. Observers hear a value in the order in which they subscribed. What an observer or
// another thread publishes during a delivery is readable at once and goes out after it; no lock is held meanwhile.
class SubjectCore : public SourceCore {
 public:
  enum class Keeps {
    Nothing,    // observers hear what is published while they listen
    Newest,     // and first, inside the subscribing call, the newest value
    Unheard,    // what is published while nobody listens waits for the next observer
    LastAtEnd,  // observers hear the last value once the stream has completed, however late they come
  };

  static Shared<SubjectCore> Make(Keeps keeps, Boxed initial);

  virtual void Publish(Boxed value) = 0;
  // Without an error the stream has completed.
  virtual void End(const std::exception_ptr& error) = 0;
  virtual void Dispose() = 0;
  // Lets the observers go once they have heard everything, since nobody can publish any more.
  virtual void Abandon() = 0;

  virtual Boxed Newest() const = 0;
  virtual bool HasObservers() const = 0;
  virtual bool HasEnded() const = 0;
};

// The publishing end of a subject, which is abandoned with the last copy. Streams that are kept by those who hear them
// would otherwise keep each other alive.
Shared<SubjectCore> PublishingEnd(Shared<SubjectCore> subject);

// Publishes to the subject what the observer hears.
Shared<ObserverCore> FeedSubject(Shared<SubjectCore> subject, BoxValue box);

// What the subjects have in common. A subject is the stream that it feeds: return it as an Observable<T>.
template <class T>
class SubjectOf : public Observable<T> {
 public:
  SubjectOf(const SubjectOf&) = delete;
  SubjectOf& operator=(const SubjectOf&) = delete;

  void OnNext(T value) { subject_->Publish(BoxOf<T>(std::move(value))); }
  void OnError(const std::exception_ptr& error) { subject_->End(error); }
  void OnCompleted() { subject_->End(nullptr); }
  // Ends all subscriptions without a word and refuses new ones.
  void Dispose() { subject_->Dispose(); }
  bool HasObservers() const { return subject_->HasObservers(); }

  const Shared<SubjectCore>& State() const { return subject_; }

  // For feeding the subject from another stream.
  Observer<T> AsObserver() const { return Observer<T>(FeedSubject(subject_, &Box<T>)); }

 protected:
  explicit SubjectOf(SubjectCore::Keeps keeps, Boxed initial = nullptr)
      : SubjectOf(SubjectCore::Make(keeps, std::move(initial))) {}

 private:
  explicit SubjectOf(Shared<SubjectCore> subject)
      : Observable<T>(subject), subject_(PublishingEnd(std::move(subject))) {}

  Shared<SubjectCore> subject_;
};

// Events: observers hear what is published while they listen.
template <class T>
class Subject final : public SubjectOf<T> {
 public:
  Subject() : SubjectOf<T>(SubjectCore::Keeps::Nothing) {}
};

// Events of which none is lost: those that nobody heard wait for the next observer.
template <class T>
class ReliableSubject final : public SubjectOf<T> {
 public:
  ReliableSubject() : SubjectOf<T>(SubjectCore::Keeps::Unheard) {}
};

// State: observers hear the present value at once, then each new one. It may start without a value.
template <class T>
class BehaviourSubject : public SubjectOf<T> {
 public:
  BehaviourSubject() : SubjectOf<T>(SubjectCore::Keeps::Newest) {}
  explicit BehaviourSubject(T initial) : SubjectOf<T>(SubjectCore::Keeps::Newest, BoxOf<T>(std::move(initial))) {}

  bool HasValue() const { return this->State()->Newest() != nullptr; }
  // The newest value; there must be one.
  T Value() const {
    const Boxed newest = this->State()->Newest();
    if (!newest) throw std::logic_error("The subject has no value yet.");
    return *static_cast<const T*>(newest.get());
  }
};

// State that is news only when it differs.
template <class T>
class Property final : public BehaviourSubject<T> {
 public:
  explicit Property(T initial = {}) : BehaviourSubject<T>(std::move(initial)) {}

  void Set(T value) {
    const Boxed present = this->State()->Newest();
    if (!present || !(*static_cast<const T*>(present.get()) == value)) this->OnNext(std::move(value));
  }
  // Tells everybody, even if nothing changed.
  void ForceSet(T value) { this->OnNext(std::move(value)); }
};

// A result: whoever subscribes, before or after, hears the last value and the end. Start-up steps and answers of
// dialogs are kept in it.
template <class T>
class LastValueSubject final : public SubjectOf<T> {
 public:
  LastValueSubject() : SubjectOf<T>(SubjectCore::Keeps::LastAtEnd) {}

  void Yield(T value) {
    this->OnNext(std::move(value));
    this->OnCompleted();
  }
};

}  // namespace OrvikGames::Tamsic
