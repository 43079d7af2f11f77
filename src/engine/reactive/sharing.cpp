/*
 * Lets many observers share one run of a source: they attach to a subject, and starting the stream
 * feeds that subject from the source. A counting source on top starts the stream when its
 * observers rise above zero and drops the run when they are back at zero. Each observer attaches
 * before it is counted, so the first also hears what the source says during the start.
 */
#include "engine/reactive/sharing.h"

#include <mutex>

namespace OrvikGames::Tamsic {

ConnectableCore::ConnectableCore(Shared<SourceCore> source, Shared<SubjectCore> subject, BoxValue box)
    : source_(std::move(source)), subject_(std::move(subject)), box_(box) {}

void ConnectableCore::Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) {
  subject_->Connect(std::move(observer), subscription);
}

Subscription ConnectableCore::Start() {
  if (subject_->HasEnded() || started_.exchange(true)) return {};
  const auto subscription = PassOn(*source_, FeedSubject(subject_, box_));
  // Ending the run clears the flag, so an unfinished stream can start again; the weak pointer
  // keeps the run from holding the stream.
  subscription->Add(Subscription([stream = weak_from_this()] {
    if (const auto ended = stream.lock()) ended->started_ = false;
  }));
  return Subscription(subscription);
}

namespace {

// Runs a stream as long as it has observers. Their subscriptions hold this, but not the stream, which holds them.
class ObserverCount final {
 public:
  explicit ObserverCount(std::weak_ptr<ConnectableCore> stream) : stream_(std::move(stream)) {}

  // Starting and ending run code of others, in which observers may come and go: whoever is at it looks again.
  void Change(int by) {
    std::unique_lock lock(mutex_);
    count_ += by;
    // A call during a switch changes only the count: if it goes from 1 back to 0 while the stream
    // starts, the loop turns once more and ends the run.
    if (is_switching_) return;
    is_switching_ = true;
    while (is_running_ != (count_ > 0)) {
      is_running_ = !is_running_;
      // Start may lead back into this method, which would lock the mutex twice; meanwhile
      // is_switching_ keeps others away from run_.
      lock.unlock();
      const auto stream = is_running_ ? stream_.lock() : nullptr;
      run_ = stream ? stream->Start() : Subscription();
      lock.lock();
    }
    is_switching_ = false;
  }

 private:
  const std::weak_ptr<ConnectableCore> stream_;
  std::mutex mutex_;
  int count_ = 0;
  bool is_running_ = false;
  bool is_switching_ = false;
  Subscription run_;
};

}  // namespace

Shared<SourceCore> StartWhileHeard(Shared<ConnectableCore> stream) {
  class Source final : public SourceCore {
   public:
    explicit Source(Shared<ConnectableCore> stream)
        : stream_(std::move(stream)), observers_(std::make_shared<ObserverCount>(stream_)) {}

    void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override {
      stream_->Connect(std::move(observer), subscription);
      // An observer that has already heard the end must not start the source.
      if (subscription->IsSilent()) return;
      observers_->Change(+1);
      subscription->Add(Subscription([observers = observers_] { observers->Change(-1); }));
    }

   private:
    const Shared<ConnectableCore> stream_;
    const Shared<ObserverCount> observers_;
  };
  return std::make_shared<Source>(std::move(stream));
}

}  // namespace OrvikGames::Tamsic
