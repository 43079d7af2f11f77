#include "engine/tasks/workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <optional>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {

// Outlives the workers for as long as somebody may still post to it.
class Workers::Queue {
 public:
  void Post(std::function<void()> action) {
    {
      const std::lock_guard lock(mutex_);
      if (closed_) return;
      waiting_.push_back(std::move(action));
    }
    filled_.notify_one();
  }

  // The life of a worker, which ends when it is told to stop and nothing waits any more.
  void Serve(const std::stop_token& stop) {
    while (const auto action = Next(stop)) Log::Guard(*action);
  }

  void Close(AtEnd at_end) {
    std::deque<std::function<void()>> dropped;  // freed after the lock, since captures may call back in
    const std::lock_guard lock(mutex_);
    closed_ = true;
    if (at_end == AtEnd::Cancel) dropped.swap(waiting_);
  }

 private:
  std::optional<std::function<void()>> Next(const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    if (!filled_.wait(lock, stop, [&] { return !waiting_.empty(); })) return std::nullopt;
    std::optional action(std::move(waiting_.front()));
    waiting_.pop_front();
    return action;
  }

  std::mutex mutex_;
  std::condition_variable_any filled_;
  std::deque<std::function<void()>> waiting_;
  bool closed_ = false;
};

namespace {

struct Outcome {
  Boxed value;
  std::exception_ptr error;
};

Outcome Do(std::function<Boxed()>&& work) {
  const auto own = std::move(work);  // so that what the work holds is freed before anybody hears the result
  try {
    return {own(), nullptr};
  } catch (...) {
    return {nullptr, std::current_exception()};
  }
}

// Waits in the main loop and then in the queue, and can be ended in either.
class DelayedAction final : public IDisposable {
 public:
  explicit DelayedAction(std::function<void()> action) : action_(std::move(action)) {}

  void Wait(MainLoop& loop, Duration span, std::function<void()> then) {
    waiting_.Set([&] { return loop.After(span, ClockKind::Real, std::move(then)); });
  }
  void Run() {
    if (IsDisposed()) return;
    Dispose();
    action_();
  }
  void Dispose() override { waiting_.Dispose(); }
  bool IsDisposed() const override { return waiting_.IsDisposed(); }

 private:
  const std::function<void()> action_;
  SubscriptionSlot waiting_;
};

}  // namespace

Workers::Workers() : Workers(std::max(2u, std::thread::hardware_concurrency())) {}

Workers::Workers(std::size_t count, AtEnd at_end)
    : loop_(MainLoop::Current()), at_end_(at_end), queue_(std::make_shared<Queue>()) {
  while (threads_.size() < count) {
    threads_.emplace_back([queue = queue_](const std::stop_token& stop) { queue->Serve(stop); });
  }
}

void Workers::Post(std::function<void()> action) {
  queue_->Post(std::move(action));
}

Subscription Workers::After(Duration span, std::function<void()> action) {
  const auto timer = std::make_shared<DelayedAction>(std::move(action));
  timer->Wait(loop_, span, [timer, queue = queue_] { queue->Post([timer] { timer->Run(); }); });
  return Subscription(timer);
}

std::function<void(std::function<void()>)> Workers::Poster() const {
  return [queue = queue_](std::function<void()> action) { queue->Post(std::move(action)); };
}

Shared<SubjectCore> Workers::Start(std::function<Boxed()> work) {
  auto result = SubjectCore::Make(SubjectCore::Keeps::LastAtEnd, nullptr);
  Post([&loop = loop_, result, work = std::move(work)]() mutable {
    auto outcome = Do(std::move(work));
    // Everything moves on to the main thread, so that a result is never freed on this one.
    loop.Post([result = std::move(result), outcome = std::move(outcome)] {
      if (outcome.value) result->Publish(outcome.value);
      result->End(outcome.error);
    });
  });
  return result;
}

void Workers::Dispose() {
  queue_->Close(at_end_);
  if (at_end_ == AtEnd::Cancel) stopping_.request_stop();
  for (std::jthread& thread : threads_) thread.request_stop();
  threads_.clear();
}

}  // namespace OrvikGames::Tamsic
