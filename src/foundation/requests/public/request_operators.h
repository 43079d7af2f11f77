#pragma once

#include <exception>
#include <string_view>
#include <vector>

#include "engine/reactive/operators.h"
#include "engine/reactive/sources.h"

// What every request goes through that the player has started:
//
//   api_->ClaimObjective(slot) | UseLoadingCounter(*loading_) | UseErrorService(*errors_)
//
// In place of the service they take an object, in whose scene they look for it at once.

namespace OrvikGames::Tamsic {

class IErrorService;
class ILoadingCounter;
class SceneObject;

enum class AfterError {
  End,    // the stream completes
  Retry,  // holds the player until it works: after each dismissal it is tried again, and the next failure is shown
};

// Reports a failure instead of passing it on. Retry is only for what the player cannot go on without. A call that is to
// be repeated must be cold, or sit inside Defer(). Where errors are not shown, and so nobody sets the pace, retries
// keep a growing distance.
AnyOperator UseErrorService(IErrorService& errors, AfterError after_error = AfterError::End);
AnyOperator UseErrorService(const SceneObject& object, AfterError after_error = AfterError::End);

// For what the player has not asked for: tries again after a failure, with growing pauses of half a minute at most, for
// as long as it takes. Tells nobody.
AnyOperator RetryQuietly();

// Whether the backend has refused with one of these codes.
bool IsRefusal(const std::exception_ptr& error, const std::vector<std::string_view>& codes);

// Some refusals are an answer, too: goes on with this one in their place. Other failures pass.
//
//   api_->Clans().GetClan(id) | InsteadOfRefusal({"clan_not_found"}, GetClanResponse())
template <class Answer>
auto InsteadOfRefusal(std::vector<std::string_view> codes, Answer answer) {
  return Catch([codes = std::move(codes), answer = std::move(answer)](const std::exception_ptr& error) {
    if (!IsRefusal(error, codes)) std::rethrow_exception(error);
    return Return(answer);
  });
}

// Each subscription counts as loading until it ends.
AnyOperator UseLoadingCounter(ILoadingCounter& counter);
AnyOperator UseLoadingCounter(const SceneObject& object);

}  // namespace OrvikGames::Tamsic
