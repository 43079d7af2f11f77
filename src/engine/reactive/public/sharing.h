#pragma once

#include <atomic>
#include <memory>
#include <utility>

#include "engine/reactive/observable.h"
#include "engine/reactive/subject.h"

// One subscription to a source, for everybody who wants to hear it.

namespace OrvikGames::Tamsic {

// The untyped half of a stream that reaches its observers through a subject.
class ConnectableCore final : public SourceCore, public std::enable_shared_from_this<ConnectableCore> {
 public:
  ConnectableCore(Shared<SourceCore> source, Shared<SubjectCore> subject, BoxValue box);

  void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override;
  Subscription Start();

 private:
  const Shared<SourceCore> source_;
  const Shared<SubjectCore> subject_;
  const BoxValue box_;
  std::atomic<bool> started_ = false;
};

Shared<SourceCore> StartWhileHeard(Shared<ConnectableCore> stream);

// A stream that hears its source only once somebody has started it, and then tells all its observers. What they hear
// when they come late depends on the subject.
template <class T>
class Connectable final : public Observable<T> {
 public:
  Connectable(const Observable<T>& source, const SubjectOf<T>& subject)
      : Connectable(std::make_shared<ConnectableCore>(source.Core(), subject.State(), &Box<T>)) {}

  // Does nothing while the source is being heard, or after its end.
  Subscription Start() const { return core_->Start(); }
  const Shared<ConnectableCore>& State() const { return core_; }

 private:
  explicit Connectable(Shared<ConnectableCore> core) : Observable<T>(core), core_(std::move(core)) {}

  Shared<ConnectableCore> core_;
};

template <class T, class Operator>
auto operator|(const Connectable<T>& source, const Operator& apply) {
  return apply(source);
}

// Through a Subject: late observers hear what comes after them.
inline auto Publish() {
  return []<class T>(const Observable<T>& source) { return Connectable<T>(source, Subject<T>()); };
}
// Through a BehaviourSubject: everybody hears the newest value at once, at first this one.
template <class V>
auto Publish(V initial) {
  return [initial = std::move(initial)]<class T>(const Observable<T>& source) {
    return Connectable<T>(source, BehaviourSubject<T>(initial));
  };
}
// Through a LastValueSubject: everybody hears the last value and the end, however late.
inline auto PublishLast() {
  return []<class T>(const Observable<T>& source) { return Connectable<T>(source, LastValueSubject<T>()); };
}

// Starts a published stream now, for as long as its owner wants it:
//
//   login_ = Login() | PublishLast() | Connect(subscriptions_);
inline auto Connect(Subscriptions& owner) {
  return [&owner]<class T>(const Connectable<T>& stream) -> Observable<T> {
    stream.Start().AddTo(owner);
    return stream;
  };
}

// Starts a published stream for its first observer, and ends it with the last one.
inline auto RefCount() {
  return []<class T>(const Connectable<T>& stream) { return Observable<T>(StartWhileHeard(stream.State())); };
}

// Runs the source once for all: each observer hears its last value and the end.
inline auto ShareLast() {
  return []<class T>(const Observable<T>& source) { return source | PublishLast() | RefCount(); };
}

}  // namespace OrvikGames::Tamsic
