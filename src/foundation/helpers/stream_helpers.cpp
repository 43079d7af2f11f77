/*
 * Races a source against a stop token, with both subscriptions in one bundle that ends them
 * together.
 */
#include "foundation/helpers/stream_helpers.h"

#include "engine/tasks/cancellation.h"

namespace OrvikGames::Tamsic {

AnyOperator WithCancellation(std::stop_token token) {
  return AnyOperator([token](const Shared<SourceCore>& source, BoxValue box) {
    return MakeSource(box, [token, source](const Shared<ObserverCore>& observer) {
      const auto both = std::make_shared<Subscriptions>();
      // Registered before the source is subscribed, so that a stop during that subscription is not
      // missed.
      both->Add(OnStop(token, [=] { observer->OnError(std::make_exception_ptr(CancellationError(token))); }));
      both->Add(PassOn(*source, observer));
      return Subscription(both);
    });
  });
}

}  // namespace OrvikGames::Tamsic
