/*
 * Builds small sources from a function that runs anew for each subscriber, inside the subscribing
 * call. What the function captured, such as the boxed value or the error, is shared by all
 * subscribers to that source.
 */
#include "engine/reactive/sources.h"

namespace OrvikGames::Tamsic {
namespace {

using Feed = std::function<void(const Shared<ObserverCore>&, const Shared<SubscriptionCore>&)>;

class SimpleSource final : public SourceCore {
 public:
  explicit SimpleSource(Feed feed) : feed_(std::move(feed)) {}
  void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override {
    feed_(observer, subscription);
  }

 private:
  const Feed feed_;
};

}  // namespace

Shared<SourceCore> MakeReturn(Boxed value) {
  return std::make_shared<SimpleSource>([value = std::move(value)](const auto& observer, const auto& subscription) {
    observer->OnNext(value.get());
    // The value may have ended the subscription, and a silent one must hear nothing more.
    if (!subscription->IsSilent()) observer->OnCompleted();
  });
}

Shared<SourceCore> MakeEnd(std::exception_ptr error) {
  return std::make_shared<SimpleSource>(
      [error = std::move(error)](const auto& observer, const auto&) { observer->OnEnd(error); });
}

Shared<SourceCore> MakeNever() {
  return std::make_shared<SimpleSource>([](const auto&, const auto&) {});
}

Shared<SourceCore> MakeDeferred(std::function<AnyObservable()> make) {
  return std::make_shared<SimpleSource>([make = std::move(make)](const auto& observer, const auto& subscription) {
    Shared<SourceCore> source;
    // Only a failure to make the stream is turned into an error; connecting stays outside, where
    // the observer may already have heard values or an end.
    try {
      source = make().Core();
    } catch (...) {
      return observer->OnError(std::current_exception());
    }
    source->Connect(observer, subscription);
  });
}

}  // namespace OrvikGames::Tamsic
