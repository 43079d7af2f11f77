#include "foundation/requests/quiet_calls.h"

#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::size_t most_at_once = 3;

}  // namespace

// Of several that wait, the first one has begun by the time that the next one looks.
Observable<Unit> QuietCalls::InTurn(const std::string& service, const Observable<Unit>& call) const {
  const auto is_its_turn = [line = line_, service](Unit) {
    return line->under_way.size() < most_at_once && !line->under_way.contains(service);
  };
  const auto take = [line = line_, service] {
    line->under_way.insert(service);
    return Subscription([line, service] {
      line->under_way.erase(service);
      line->changes.OnNext({});
    });
  };
  return line_->changes | Filter(is_its_turn) | First() | FlatMap([call, take](Unit) { return call | Using(take); });
}

}  // namespace OrvikGames::Tamsic
