/*
 * Queues reported errors and answers each reporter once its error is dismissed. A report enters
 * pending_, ShowNextError() publishes the front one through current_error_, and a dismissal goes
 * through Remove() and then Finish(), in that order. The generic handler appends and ties a scene
 * to whether the queue is empty; the dialog handler puts new errors in front, opens a dialog for
 * each, and falls back to the generic one.
 */
#include "error_handlers.h"

#include <algorithm>

#include "engine/scene/scenes.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/errors/error_code_mapping.h"

namespace OrvikGames::Tamsic {
namespace {

// As long as a dialog takes to leave.
constexpr std::chrono::milliseconds pause_between_dialogs = 500ms;

}  // namespace

bool QueueingErrorHandler::DismissError(const ErrorDisplay& error, std::chrono::milliseconds delay) {
  const std::optional<ErrorDisplay> shown = current_error_.Value();
  if (!shown || shown->instance != error.instance) return false;
  // A copy of the pointer, since Remove() erases the element from the queue.
  const Pending dismissed = pending_.front();
  Remove(dismissed, delay);
  Finish(dismissed);
  return true;
}

void QueueingErrorHandler::DismissAllErrors() {
  // Errors that are reported while these finish are not in the copy, and so stay in the queue.
  const std::deque<Pending> dismissed = pending_;
  for (const Pending& error : dismissed) Remove(error, 0ms);
  for (const Pending& error : dismissed) Finish(error);
}

void QueueingErrorHandler::ShowNextError() {
  if (!pending_.empty()) current_error_.OnNext(pending_.front()->error_display);
}

bool QueueingErrorHandler::Remove(const Pending& error, std::chrono::milliseconds delay) {
  const auto found = std::ranges::find(pending_, error);
  if (found == pending_.end()) return false;
  // Taken before the erasure, which invalidates the iterator. Only the loss of the front error
  // clears the display and starts the pause; with three waiting, removing the second leaves the
  // first on the screen.
  const bool was_next = found == pending_.begin();
  pending_.erase(found);
  if (!was_next) return true;
  current_error_.OnNext(std::nullopt);
  pause_.SubscribeTo(Timer(delay), [this] { ShowNextError(); });
  return true;
}

// Only when it has been removed, since whoever has waited for it may try again and report anew within this call.
void QueueingErrorHandler::Finish(const Pending& error) {
  // For an error with a dialog this leads to OnClosed(), which finds the error removed already and
  // stops there.
  if (error->dialog) error->dialog->Close(DialogResult::Abort);
  error->subject.Yield({});
}

Observable<Unit> GenericErrorHandler::ReportException(const ErrorDisplay& error_display) {
  const Pending error = pending_.emplace_back(std::make_shared<PendingException>(error_display));
  ShowNextError();
  return error->subject;
}

void GenericErrorHandler::ShowNextError() {
  QueueingErrorHandler::ShowNextError();
  const bool has_errors = !pending_.empty();
  // Acts only when the queue turns from empty to filled or back: a second error finds true and
  // true, and loads nothing.
  if (std::exchange(scene_loaded_, has_errors) == has_errors) return;
  if (has_errors) {
    scenes_->Load(ContentSceneNames::error_display, {.parent = *home_});
  } else {
    scenes_->Unload(ContentSceneNames::error_display);
  }
}

Observable<Unit> DialogErrorHandler::ReportException(const ErrorDisplay& error_display) {
  const auto was_seen = std::make_shared<bool>(false);
  const Shared<IDialog> dialog = OpenDialog(error_display, was_seen);
  if (!dialog) return generic_->ReportException(error_display);
  const Pending error = pending_.emplace_front(std::make_shared<PendingException>(error_display, dialog));
  ShowNextError();
  // Subscribed only after the error is queued: a dialog that has closed by now yields at once, and
  // OnClosed() must find the error.
  dialog->Result().Subscribe([=, this](DialogResult) { OnClosed(error, *was_seen); }).AddTo(results_);
  return error->subject;
}

Shared<IDialog> DialogErrorHandler::OpenDialog(const ErrorDisplay& error_display, const Shared<bool>& was_seen) {
  if (!error_code_mapping_ || !dialog_service_->HasAvailableProcessors()) return nullptr;
  const auto on_focus = [this, was_seen](SceneObject&) {
    *was_seen = true;
    ShowNextError();
  };
  return dialog_service_->ShowDialog(
      {.content_scene_name = error_code_mapping_->GetErrorInfoForErrorCode(error_display.code).dialog,
       .focus = on_focus,
       .blur_background = true,
       .fade_background = true,
       .allow_duplicates_in_stack = true});
}

void DialogErrorHandler::OnClosed(const Pending& error, bool was_seen) {
  if (!Remove(error, pause_between_dialogs)) return;
  if (was_seen) return Finish(error);
  const auto finish = [error] { Finish(error); };
  // The first reporter goes on waiting, and is answered when the generic handler's copy is
  // dismissed.
  generic_->ReportException(error->error_display).Subscribe(finish).AddTo(results_);
}

void DialogErrorHandler::Dispose() {
  QueueingErrorHandler::Dispose();
  results_.Dispose();
}

}  // namespace OrvikGames::Tamsic
