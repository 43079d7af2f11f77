#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <stop_token>
#include <thread>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/loop/main_loop.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

// Threads that take their work from one queue. They live within the life of the main loop, and are ended from outside.
//
// Results are streams, so there is no second kind of future: Run() returns one, and a LastValueSubject is one that is
// set by hand, from any thread. Both keep their value for those who come late.
class Workers : public IDisposable {
 public:
  // What the end means for the work.
  enum class AtEnd {
    Cancel,  // what runs is told to stop, what waits is dropped
    Finish,  // all of it is done first
  };

  // As many threads as the device runs at once.
  Workers();
  explicit Workers(std::size_t count, AtEnd at_end = AtEnd::Cancel);
  Workers(const Workers&) = delete;
  Workers& operator=(const Workers&) = delete;
  ~Workers() override { Dispose(); }

  // From any thread: starts the work, whether or not anybody subscribes. What it returns or throws is heard on the main
  // thread; work that returns nothing yields a Unit.
  template <std::invocable Work>
  auto Run(Work work) {
    using Result = std::invoke_result_t<Work&>;
    if constexpr (std::is_void_v<Result>) {
      return Run([work = std::move(work)]() mutable {
        work();
        return Unit();
      });
    } else {
      return Observable<Result>(Start([work = std::move(work)]() mutable -> Boxed {  //
        return std::make_shared<const Result>(work());
      }));
    }
  }

  // From any thread. What the action throws is logged.
  void Post(std::function<void()> action);

  // From any thread: posts the action after this time on the clock of the main loop.
  Subscription After(Duration span, std::function<void()> action);

  // Posts like Post(), and does nothing once the workers are gone: for callbacks that may come late.
  std::function<void(std::function<void()>)> Poster() const;

  // For long work, and for whoever must be woken: stopped as soon as running work is no longer wanted.
  std::stop_token Stopping() const { return stopping_.get_token(); }

  // Ends the threads and returns when the last one is gone. What comes later is dropped, and its streams stay silent.
  void Dispose() final;

 private:
  class Queue;

  Shared<SubjectCore> Start(std::function<Boxed()> work);

  MainLoop& loop_;
  const AtEnd at_end_;
  const Shared<Queue> queue_;
  std::stop_source stopping_;
  std::vector<std::jthread> threads_;
};

// One thread, which does everything in the order of the calls and one thing at a time.
//
// Code that waits for several things, such as a connection with its messages, pings and time limits, lives on one of
// these and hears them all there; see ObserveOn() and TimeLimit(). The first of them is then the first in the queue. A
// timer that falls due lines up behind what has arrived, so an answer that came in time is never taken for a late one,
// however busy the thread was.
class WorkerThread final : public Workers {
 public:
  explicit WorkerThread(AtEnd at_end = AtEnd::Cancel) : Workers(1, at_end) {}
};

}  // namespace OrvikGames::Tamsic
