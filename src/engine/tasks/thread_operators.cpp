#include "engine/tasks/thread_operators.h"

#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "engine/reactive/operators.h"

namespace OrvikGames::Tamsic {
namespace {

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

}  // namespace

AnyOperator ObserveOn(const WorkerThread& thread) {
  return ObserveThrough(thread.Poster());
}

AnyOperator TimeLimit(Duration limit, WorkerThread& thread) {
  return AnyOperator([limit, &thread, observe = ObserveOn(thread)](const Shared<SourceCore>& source, BoxValue box) {
    return MakeOperator(observe(source, box), [limit, &thread](Shared<ObserverCore> below) {
      return Limited::Make(std::move(below), limit, thread);
    });
  });
}

}  // namespace OrvikGames::Tamsic
