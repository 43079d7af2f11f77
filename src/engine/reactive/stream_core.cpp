#include "engine/reactive/stream_core.h"

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {

void OperatorCore::OnError(const std::exception_ptr& error) noexcept {
  if (!ended_) Fail(error);
}

void OperatorCore::OnCompleted() noexcept {
  if (!ended_) Complete();
}

void OperatorCore::Fail(const std::exception_ptr& error) {
  ended_ = true;
  below_->OnError(error);
}

void OperatorCore::Complete() {
  ended_ = true;
  below_->OnCompleted();
}

void OperatorCore::Connect(const Shared<OperatorCore>& self, SourceCore& source) {
  self->above_.Set(source.Subscribe(self));
}

SubscriberCore::SubscriberCore(ErrorHandler on_error, std::function<void()> on_completed)
    : end_handlers_(on_error || on_completed
                        ? std::make_unique<EndHandlers>(EndHandlers{std::move(on_error), std::move(on_completed)})
                        : nullptr) {}

Subscription SubscriberCore::Connect(const Shared<SubscriberCore>& self, SourceCore& source) {
  self->above_.Set(source.Subscribe(self));
  return Subscription(self);
}

void SubscriberCore::OnError(const std::exception_ptr& error) noexcept {
  if (silent_.exchange(true)) return;
  if (end_handlers_ && end_handlers_->on_error) {
    Log::Guard([&] { end_handlers_->on_error(error); });
  } else {
    Log::Exception(error);
  }
  above_.Dispose();
}

void SubscriberCore::OnCompleted() noexcept {
  if (silent_.exchange(true)) return;
  if (end_handlers_ && end_handlers_->on_completed) Log::Guard(end_handlers_->on_completed);
  above_.Dispose();
}

void SubscriberCore::Dispose() {
  // Silent only afterwards, so that a source's farewell still arrives.
  above_.Dispose();
  silent_ = true;
}

Shared<SourceCore> MakeOperator(Shared<SourceCore> source,
                                std::function<Shared<OperatorCore>(Shared<ObserverCore> below)> make) {
  class Source final : public SourceCore {
   public:
    Source(Shared<SourceCore> above, std::function<Shared<OperatorCore>(Shared<ObserverCore>)> make)
        : above_(std::move(above)), make_(std::move(make)) {}

    Shared<IDisposable> Subscribe(Shared<ObserverCore> observer) override {
      const auto made = make_(std::move(observer));
      OperatorCore::Connect(made, *above_);
      return made;
    }

   private:
    const Shared<SourceCore> above_;
    const std::function<Shared<OperatorCore>(Shared<ObserverCore>)> make_;
  };
  return std::make_shared<Source>(std::move(source), std::move(make));
}

Shared<SourceCore> MakeSource(std::function<Subscription(const Shared<ObserverCore>& observer)> subscribe) {
  // Passes everything on; what it adds is that nothing follows an end.
  class Gate final : public OperatorCore {
   public:
    using OperatorCore::OperatorCore;
    void OnNext(const void* value) noexcept override {
      if (!HasEnded()) Below().OnNext(value);
    }
    static void Open(const Shared<Gate>& self,
                     const std::function<Subscription(const Shared<ObserverCore>&)>& subscribe) {
      try {
        self->Above().Set(subscribe(self));
      } catch (...) {
        self->OnError(std::current_exception());
      }
    }
  };
  class Source final : public SourceCore {
   public:
    explicit Source(std::function<Subscription(const Shared<ObserverCore>&)> subscribe)
        : subscribe_(std::move(subscribe)) {}

    Shared<IDisposable> Subscribe(Shared<ObserverCore> observer) override {
      const auto gate = std::make_shared<Gate>(std::move(observer));
      Gate::Open(gate, subscribe_);
      return gate;
    }

   private:
    const std::function<Subscription(const Shared<ObserverCore>&)> subscribe_;
  };
  return std::make_shared<Source>(std::move(subscribe));
}

}  // namespace OrvikGames::Tamsic
