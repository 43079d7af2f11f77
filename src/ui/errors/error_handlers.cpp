#include "error_handlers.h"

#include "engine/scene/scenes.h"
#include "foundation/types/scene_names.h"

namespace OrvikGames::Tamsic {

Observable<Unit> GenericErrorHandler::ReportException(const ErrorDisplay& error_display) {
  const Observable<Unit> dismissed = *pending_.emplace_back(PendingException{error_display}).subject;
  ShowNextError();
  return dismissed;
}

bool GenericErrorHandler::DismissError(const ErrorDisplay& error, std::chrono::milliseconds delay) {
  const std::optional<ErrorDisplay> shown = current_error_.Value();
  if (!shown || shown->instance != error.instance) return false;

  const PendingException dismissed = std::move(pending_.front());
  pending_.pop_front();
  current_error_.OnNext(std::nullopt);
  pause_.Set(Timer(delay).Subscribe([this] { ShowNextError(); }));
  // Last, since whoever has waited for it may try again and report anew within this call.
  dismissed.subject->Yield({});
  return true;
}

void GenericErrorHandler::DismissAllErrors() {
  const std::optional<ErrorDisplay> shown = current_error_.Value();
  pending_.resize(shown ? 1 : 0);
  if (shown) DismissError(*shown, 0ms);
}

void GenericErrorHandler::ShowNextError() {
  const bool has_errors = !pending_.empty();
  if (has_errors) current_error_.OnNext(pending_.front().error_display);
  if (std::exchange(scene_loaded_, has_errors) == has_errors) return;
  if (has_errors) {
    scenes_->Load(ContentSceneNames::error_display, {.parent = *home_});
  } else {
    scenes_->Unload(ContentSceneNames::error_display);
  }
}

}  // namespace OrvikGames::Tamsic
