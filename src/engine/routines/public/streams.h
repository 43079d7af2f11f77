#pragma once

#include <functional>
#include <stdexcept>

#include "engine/reactive/observable.h"
#include "engine/routines/routine.h"
#include "engine/routines/waits.h"

// Where routines and streams meet:
//
//   const Profile profile = co_await profiles_;  // the first value
//   co_await EndOf(runner->InitReady());
//   return StreamOf(routines_, [this] { return DownloadFiles(); });

namespace OrvikGames::Tamsic {

class RoutineRunner;

// Thrown to who awaits the first value of a stream that completes without one.
class NoValueError : public std::runtime_error {
 public:
  NoValueError() : std::runtime_error("The stream ended without a value.") {}
};

// The untyped half of the waits below. The stream may publish on any thread; its failure is thrown to the routine.
class StreamWait : public RoutineWait {
 public:
  ~StreamWait() override;
  bool IsOver() noexcept final;

 protected:
  // Waits for the first value and keeps it in a box; without `box`, waits for the end.
  StreamWait(const Shared<SourceCore>& stream, BoxValue box);

  void ThrowError() const;
  const void* Value() const;

 private:
  class Listener;
  const Shared<Listener> listener_;
  const Subscription subscription_;
};

template <class T>
class FirstValue final : public StreamWait {
 public:
  explicit FirstValue(const Observable<T>& stream) : StreamWait(stream.Core(), &Box<T>) {}
  T await_resume() const { return *static_cast<const T*>(Value()); }
};

template <class T>
FirstValue<T> operator co_await(const Observable<T>& stream) {
  return FirstValue<T>(stream);
}

class EndOf final : public StreamWait {
 public:
  template <class T>
  explicit EndOf(const Observable<T>& stream) : StreamWait(stream.Core(), nullptr) {}
  void await_resume() const { ThrowError(); }
};

// Each subscription starts a routine of its own, and stops it when it ends. The observer hears one value and the end
// when the routine has ended, or its error; if the routine was stopped, nothing. The runner must outlive the stream.
Observable<Unit> StreamOf(RoutineRunner& runner, std::function<Routine()> make);

}  // namespace OrvikGames::Tamsic
