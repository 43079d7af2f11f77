/*
 * Joins streams and routines in both directions. StreamWait connects a listener to a stream,
 * reports through IsOver() whether it has ended, and then hands out the value or throws the error.
 * StreamOf() goes the other way: it starts a routine for each subscriber and tells the subscriber
 * how it ended.
 */
#include "engine/routines/streams.h"

#include <atomic>
#include <utility>

#include "engine/reactive/operators.h"
#include "engine/routines/routine_runner.h"

namespace OrvikGames::Tamsic {

// Apart from the wait, which may be freed while another thread delivers.
class StreamWait::Listener final : public ReceiverCore {
 public:
  explicit Listener(BoxValue box) : box_(box) {}

  void OnNext(const void* value) noexcept override {
    if (box_) value_ = box_(value);
  }

  // From then on, value and error stay as they are.
  bool IsOver() const { return is_over_; }
  const Boxed& Value() const { return value_; }
  const std::exception_ptr& Error() const { return error_; }

 private:
  void HandleEnd(const std::exception_ptr& error) noexcept override {
    error_ = error;
    // Set last: whoever reads true from this atomic also sees the value and the error written
    // before it.
    is_over_ = true;
  }

  const BoxValue box_;
  Boxed value_;
  std::exception_ptr error_;
  std::atomic<bool> is_over_ = false;
};

// Without a box, values are ignored and the wait lasts until the stream ends; with one, the first
// value is enough.
StreamWait::StreamWait(const Shared<SourceCore>& stream, BoxValue box)
    : listener_(std::make_shared<Listener>(box)),
      subscription_(ReceiverCore::Connect(listener_, box ? *First()(stream, box) : *stream)) {}

StreamWait::~StreamWait() = default;

bool StreamWait::IsOver() noexcept {
  return listener_->IsOver();
}

void StreamWait::ThrowError() const {
  if (listener_->Error()) std::rethrow_exception(listener_->Error());
}

const void* StreamWait::Value() const {
  ThrowError();
  if (!listener_->Value()) throw NoValueError();
  return listener_->Value().get();
}

namespace {

Routine Tell(std::function<Routine()> make, Observer<Unit> observer) {
  std::exception_ptr error;
  try {
    co_await make();
  } catch (...) {
    error = std::current_exception();
  }
  error ? observer.OnError(error) : observer.Yield({});
}

}  // namespace

Observable<Unit> StreamOf(RoutineRunner& runner, std::function<Routine()> make) {
  return Create<Unit>([&runner, make = std::move(make)](const Observer<Unit>& observer) {
    return Subscription(runner.Start(Tell(make, observer)));
  });
}

}  // namespace OrvikGames::Tamsic
