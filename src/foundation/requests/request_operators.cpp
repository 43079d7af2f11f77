/*
 * Builds the operators that a request is piped through: reporting failures, retrying after a
 * pause, and counting the request as loading. The overloads that take a SceneObject resolve the
 * service from its container while the operator is being built, then pass it to the overload that
 * does the work. Those operators keep a reference to the service, which has to outlive them.
 */
#include "foundation/requests/request_operators.h"

#include <algorithm>

#include "engine/container/container.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/object_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/i_loading_counter.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration shortest_pause = 250ms, longest_pause = 8s;
constexpr Duration first_quiet_pause = 2s, longest_quiet_pause = 30s;

// A dismissal that comes inside the subscribing call is not the player's, and waits for the pause.
Observable<Unit> Paced(const Observable<Unit>& dismissals, Duration pause) {
  // The flag is shared because pace may run long after this call has returned. It is true only
  // while Subscribe runs: a dismissal in that time goes through Timer(pause), a later one passes
  // at once.
  return Create<Unit>([=](const Observer<Unit>& observer) {
    const auto is_subscribing = std::make_shared<bool>(true);
    const auto pace = [=](Unit) { return *is_subscribing ? Timer(pause) : Return(Unit()); };
    Subscription subscription = (dismissals | FlatMap(pace)).Subscribe(observer);
    *is_subscribing = false;
    return subscription;
  });
}

}  // namespace

AnyOperator UseErrorService(IErrorService& errors, AfterError after_error) {
  if (after_error == AfterError::Retry) {
    // The pause starts at zero and std::exchange hands out the old value, so successive failures
    // get 0, 250ms, 500ms, 1s and so on up to 8s. The lower bound of the clamp is what gets it
    // away from zero.
    return RetryAfter([&errors, pause = Duration::zero()](const std::exception_ptr& error) mutable {
      return Paced(errors.ReportException(error),
                   std::exchange(pause, std::clamp(pause * 2, shortest_pause, longest_pause)));
    });
  }
  return AnyOperator([&errors](const Shared<SourceCore>& source, BoxValue box) {
    return ReplaceFailure(source, box, [&errors](const std::exception_ptr& error) {
      errors.ReportException(error);
      return nullptr;
    });
  });
}

AnyOperator UseErrorService(const SceneObject& object, AfterError after_error) {
  return UseErrorService(*GetContainer(object).Resolve<IErrorService>(), after_error);
}

AnyOperator RetryQuietly() {
  return RetryAfter([pause = first_quiet_pause](const std::exception_ptr&) mutable {
    // Gives 2s, 4s, 8s, 16s, then 30s each time, since 32s is cut to the limit.
    return Timer(std::exchange(pause, std::min(pause * 2, longest_quiet_pause)));
  });
}

bool IsRefusal(const std::exception_ptr& error, const std::vector<std::string_view>& codes) {
  const std::optional<std::string> code = ErrorDisplay::FromException(error).code;
  // An error without a code is no refusal, and neither is any error when codes is empty.
  return code && std::ranges::count(codes, *code) > 0;
}

AnyOperator UseLoadingCounter(ILoadingCounter& counter) {
  return Using([&counter] { return counter.Start(); });
}

AnyOperator UseLoadingCounter(const SceneObject& object) {
  return UseLoadingCounter(*GetContainer(object).Resolve<ILoadingCounter>());
}

}  // namespace OrvikGames::Tamsic
