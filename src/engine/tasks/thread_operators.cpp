#include "engine/tasks/thread_operators.h"

#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace OrvikGames::Tamsic {

Shared<SourceCore> MoveToThread(Shared<SourceCore> source, BoxValue box, const WorkerThread& thread) {
  using Poster = std::function<void(std::function<void()>)>;

  class Move final : public OperatorCore, public std::enable_shared_from_this<Move> {
   public:
    Move(Shared<ObserverCore> below, BoxValue box, Poster post)
        : OperatorCore(std::move(below)), box_(box), post_(std::move(post)) {}

    void OnNext(const void* value) noexcept override {
      Post([this, value = box_(value)] { Below().OnNext(value.get()); });
    }
    void OnError(const std::exception_ptr& error) noexcept override {
      Post([this, error] { Fail(error); });
    }
    void OnCompleted() noexcept override {
      Post([this] { Complete(); });
    }

   private:
    void Post(std::function<void()> tell) {
      post_([self = shared_from_this(), tell = std::move(tell)] {
        if (!self->IsDisposed()) tell();
      });
    }

    const BoxValue box_;
    const Poster post_;
  };

  return MakeOperator(std::move(source), [box, post = thread.Poster()](Shared<ObserverCore> below) {
    return std::make_shared<Move>(std::move(below), box, post);
  });
}

Shared<SourceCore> LimitOnThread(Shared<SourceCore> source, Duration limit, WorkerThread& thread) {
  class Limited final : public OperatorCore {
   public:
    using OperatorCore::OperatorCore;

    static Shared<Limited> Make(Shared<ObserverCore> below, Duration limit, WorkerThread& thread) {
      auto made = std::make_shared<Limited>(std::move(below));
      made->timer_.Set(thread.After(limit, [made] { made->OnError(std::make_exception_ptr(TimeLimitError())); }));
      return made;
    }

    void OnNext(const void* value) noexcept override {
      timer_.Dispose();
      if (!HasEnded()) Below().OnNext(value);
    }
    void OnError(const std::exception_ptr& error) noexcept override {
      timer_.Dispose();
      OperatorCore::OnError(error);
    }
    void OnCompleted() noexcept override {
      timer_.Dispose();
      OperatorCore::OnCompleted();
    }
    void Dispose() override {
      timer_.Dispose();
      OperatorCore::Dispose();
    }

   private:
    SubscriptionSlot timer_;
  };

  return MakeOperator(std::move(source), [limit, &thread](Shared<ObserverCore> below) {
    return Limited::Make(std::move(below), limit, thread);
  });
}

}  // namespace OrvikGames::Tamsic
