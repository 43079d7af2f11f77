/*
 * Runs all dialogs from one routine. ShowDialog and Close only push onto dialog_queue_;
 * HandleRequests takes one request at a time, opens or finishes it and awaits the change on screen
 * before the next. Besides that routine only Forget alters the stack, when a processor goes. The
 * processors do the drawing, and each dialog keeps the one that accepted it in a shared cell,
 * which Forget empties. What the dialogs ask of the background is gathered from the whole stack
 * and handed over with each change.
 */
#include "dialog_service.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"

namespace OrvikGames::Tamsic {

// One request from opening to closing. The same object is queued for both, and IsClosed tells the
// routine which of the two it has taken.
class DialogService::DialogImpl final : public IDialog, public std::enable_shared_from_this<DialogImpl> {
 public:
  DialogImpl(DialogService& service, ShowDialogParameters parameters)
      : service_(service), parameters_(std::move(parameters)) {}

  const ShowDialogParameters& ShowParameters() const override { return parameters_; }
  const std::string& Content() const { return parameters_.content_scene_name; }
  Observable<DialogResult> Result() const override { return completion_; }

  // One that waits to be opened is closed when its turn comes.
  void Close(DialogResult result, bool skip_animation) override {
    // The first result stays; later calls change nothing, so that closing is queued once at most.
    if (IsClosed()) return;
    result_ = result;
    skip_animation_ = skip_animation;
    // Without a processor it either still waits in the queue or could not be opened, so it must
    // not be queued again. When a processor goes, only the cell within is emptied and processor_
    // stays set, which lets Forget queue the closing.
    if (processor_ && service_) service_->dialog_queue_.Push(shared_from_this());
  }
  bool IsClosed() const { return result_.has_value(); }
  bool SkipsAnimation() const { return skip_animation_; }

  // Tells whoever waits for the result.
  void Complete() {
    // Close must have come before, as result_ is read without a test.
    if (!completion_.State()->HasEnded()) completion_.Yield(*result_);
  }

  // None before it is shown, and once that has gone.
  IDialogProcessor* ShownBy() const { return processor_ ? *processor_ : nullptr; }
  void SetProcessor(Processor processor) { processor_ = std::move(processor); }

 private:
  // A dialog can be held for longer than the service lives, so Close tests this first.
  const Ref<DialogService> service_;
  const ShowDialogParameters parameters_;
  Processor processor_;
  std::optional<DialogResult> result_;
  bool skip_animation_ = false;
  LastValueSubject<DialogResult> completion_;
};

void DialogService::OnInitialise() {
  logger_->Info("Creating DialogService instance");
}

void DialogService::Init(const DialogInitialisationOptions& options) {
  // The old objects are shown before the list is replaced; afterwards nothing here could reach
  // them any more.
  SetBackgroundObjects(true);
  background_objects_ = options.background_objects;
}

Shared<IDialog> DialogService::ShowDialog(ShowDialogParameters parameters) {
  const std::string& content = parameters.content_scene_name;
  error_service_->AddContextLog("DialogService::ShowDialog", {{{"dialog", content}}});
  const auto is_same = [&](const Shared<DialogImpl>& dialog) { return dialog->Content() == content; };
  // Null tells the caller that the same content is already waiting or open. One that is closed but
  // not yet finished counts too.
  if (!parameters.allow_duplicates_in_queue && std::ranges::any_of(dialog_queue_.Queue(), is_same)) return nullptr;
  if (!parameters.allow_duplicates_in_stack && std::ranges::any_of(dialog_stack_, is_same)) return nullptr;

  // From here on content must not be read, as it refers into the parameters that are moved away.
  const auto dialog = std::make_shared<DialogImpl>(*this, std::move(parameters));
  dialog_queue_.Push(dialog);
  return dialog;
}

Subscription DialogService::RegisterProcessor(IDialogProcessor& processor) {
  const auto& added = dialog_processors_.emplace_back(std::make_shared<IDialogProcessor*>(&processor));
  // The capture holds its own copy of the shared pointer, so that it outlasts changes to the list.
  return Subscription([service = Ref(*this), added] {
    if (service) service->Forget(added);
  });
}

void DialogService::Forget(const Processor& processor) {
  // The argument must not be a reference into the list, since its cell is still written after the
  // erase.
  std::erase(dialog_processors_, processor);
  *processor = nullptr;
  // Whoever waits hears of it in the next frame: if the whole game ends, there is none.
  for (const Shared<DialogImpl>& dialog : dialog_stack_) {
    // Their requests reach Finish when they are no longer in the stack and have no processor, so
    // that only the result is given out and nothing is drawn.
    if (!dialog->ShownBy()) dialog->Close(DialogResult::Abort, true);
  }
  std::erase_if(dialog_stack_, [](const Shared<DialogImpl>& dialog) { return !dialog->ShownBy(); });
  current_blur_level_ = Background().blurs;
  if (!Background().HidesScreen()) SetBackgroundObjects(true);
  PublishTop();
}

void DialogService::HideAllDialogs(DialogResult result, bool skip_animation) {
  AddContextLog("DialogService::HideAllDialogs", result);
  CloseAbove(0, result, skip_animation);
}

void DialogService::HideAllFloatingDialogs(DialogResult result, bool skip_animation) {
  AddContextLog("DialogService::HideAllFloatingDialogs", result);
  // Goes down from the top to the first that does not float: with [normal, floating, floating] it
  // stops at 1, and the upper two are closed.
  std::size_t index = dialog_stack_.size();
  while (index > 0 && dialog_stack_[index - 1]->ShowParameters().floating_dialog) --index;
  CloseAbove(index, result, skip_animation);
}

// Only the top one is seen, so that no other has anything to animate.
void DialogService::CloseAbove(std::size_t index, DialogResult result, bool skip_animation) {
  // With three open and index 0, i runs 3, 2, 1, and only 3 leaves the choice of animation to the
  // caller. Close merely queues, so the size stays the same meanwhile.
  for (std::size_t i = dialog_stack_.size(); i > index; --i) {
    dialog_stack_[i - 1]->Close(result, skip_animation || i < dialog_stack_.size());
  }
}

// From the bottom to the top, with those that are closed but not yet taken off.
std::vector<std::string> DialogService::GetDialogStackSceneNames() const {
  std::vector<std::string> names;
  for (const Shared<DialogImpl>& dialog : dialog_stack_) names.push_back(dialog->Content());
  return names;
}

void DialogService::ShowFriendlyPvPInputBlocker() {
  if (IDialogProcessor* const blocker = FriendlyPvPInputBlocker()) blocker->ShowFriendlyPvPInputBlocker();
}

void DialogService::HideFriendlyPvPInputBlocker() {
  if (IDialogProcessor* const blocker = FriendlyPvPInputBlocker()) blocker->HideFriendlyPvPInputBlocker();
}

IDialogProcessor* DialogService::FriendlyPvPInputBlocker() const {
  for (const Processor& processor : dialog_processors_) {
    // Needs no test for null, as Forget takes a cell off the list before it empties it.
    if ((*processor)->CanBlockFriendlyPvPInput()) return *processor;
  }
  logger_->Error("Failed to find a dialog processor for friendly PvP input blocker.");
  return nullptr;
}

Routine DialogService::HandleRequests() {
  for (;;) {
    // Stands at the head of the loop, so that it follows a finished change as well as a round cut
    // short.
    PublishTop();
    co_await dialog_queue_;
    // While an open dialog blocks others nothing is taken, not even the closing of another.
    // Closing the one that blocks lifts this at once, as IsClosed holds from the call to Close on.
    if (IsBlocked()) continue;
    const Shared<DialogImpl> dialog = TakeRequest();
    if (!dialog) continue;
    if (dialog->IsClosed()) {
      co_await Finish(dialog);
    } else {
      co_await Open(dialog);
    }
    current_blur_level_ = Background().blurs;
  }
}

void DialogService::PublishTop() {
  dialog_visible_.Set(!dialog_stack_.empty());
  // Keeps the last name when the stack is empty, so it means something only together with
  // dialog_visible_.
  if (!dialog_stack_.empty()) visible_dialog_.Set(dialog_stack_.back()->Content());
}

bool DialogService::IsBlocked() const {
  return std::ranges::any_of(dialog_stack_, [](const Shared<DialogImpl>& dialog) {
    return dialog->ShowParameters().block_other_dialogs && !dialog->IsClosed();
  });
}

// The first that need not wait for a clear stack.
Shared<DialogService::DialogImpl> DialogService::TakeRequest() {
  // Clear means nothing but screens, so an empty stack counts as well. A dialog that requires this
  // is passed over, while closings and other requests go ahead.
  const bool is_clear = std::ranges::all_of(
      dialog_stack_, [](const Shared<DialogImpl>& dialog) { return dialog->ShowParameters().is_screen; });
  return dialog_queue_.Pop([is_clear](const Shared<DialogImpl>& dialog) {
    return is_clear || dialog->IsClosed() || !dialog->ShowParameters().requires_clear_stack;
  });
}

Routine DialogService::Open(Shared<DialogImpl> dialog) {
  // The first in the order of registration that accepts gets the dialog. Asking has effects:
  // FullscreenOverlayDialog may add the content to its host.
  const auto can_show = [&](const Processor& processor) { return (*processor)->CanProcess(*dialog); };
  const auto processor = std::ranges::find_if(dialog_processors_, can_show);
  if (processor == dialog_processors_.end()) {
    logger_->ErrorFormat(
        "Failed to find a dialog processor for: {0}. The content id must match the name of a file in content/dialogs/ "
        "that can be loaded, and the scene needs a dialogHost.",
        dialog->Content());
    // Without a processor Close queues nothing, so the result has to be given out here.
    dialog->Close(DialogResult::Abort, true);
    dialog->Complete();
    co_return;
  }
  const Shared<DialogImpl> previous = dialog_stack_.empty() ? nullptr : dialog_stack_.back();
  // Both must be done before Swap, which calls the processor of the new dialog and reckons the
  // background from the stack.
  dialog->SetProcessor(*processor);
  dialog_stack_.push_back(dialog);
  co_await Swap(previous, dialog, false);
}

Routine DialogService::Finish(Shared<DialogImpl> dialog) {
  // Whoever waits gets the result before the dialog is hidden.
  dialog->Complete();
  if (!dialog_stack_.empty() && dialog_stack_.back() == dialog) {
    // With those below it that were closed while it covered them.
    while (!dialog_stack_.empty() && dialog_stack_.back()->IsClosed()) dialog_stack_.pop_back();
    const Shared<DialogImpl> next = dialog_stack_.empty() ? nullptr : dialog_stack_.back();
    co_await Swap(dialog, next, true);
  } else if (IDialogProcessor* const processor = dialog->ShownBy()) {
    // It lies under an open dialog or was taken off with one above it, so the screen stays as it
    // is. With [menu, shop] and menu closed first, menu is released here but stays in the stack
    // until shop closes.
    processor->EndHideDialog(dialog);
    processor->FinishDialog(dialog);
  }
}

// Serves opening and finishing alike: finished means that previous has ended and next comes back
// from beneath it. The stack is already in its new form, so Background describes what is to come.
Routine DialogService::Swap(Shared<DialogImpl> previous, Shared<DialogImpl> next, bool finished) {
  const auto name_of = [](const Shared<DialogImpl>& dialog) { return dialog ? dialog->Content() : ""; };
  error_service_->AddContextLog("DialogService::SwapDialog",
                                {{{"previousDialog", name_of(previous)}, {"nextDialog", name_of(next)}}});
  // The objects behind return before the old dialog goes, and at the end are hidden only after the
  // new one is shown, so that no gap is seen.
  if (!Background().HidesScreen()) SetBackgroundObjects(true);
  // Only a rise needs a new picture, and it is taken while the previous dialog is still seen. A
  // second blurring dialog raises the count from 1 to 2; going back lowers it.
  if (next && current_blur_level_ < Background().blurs) {
    const RoutineHandle blurred = next->ShownBy()->BlurBackground();
    co_await blurred;
  }
  if (previous && previous->ShownBy()) {
    const RoutineHandle hidden = Hide(*previous, finished);
    co_await hidden;
  }
  // Either of them may have lost its processor by now.
  if (previous && previous->ShownBy()) previous->ShownBy()->EndHideDialog(previous);
  // Only Finish passes finished as true, and with a previous that is not null. One that is merely
  // covered is hidden but not released.
  if (finished && previous->ShownBy()) previous->ShownBy()->FinishDialog(previous);
  if (next && next->ShownBy()) {
    // Here finished stands for instant: a dialog that was only covered comes back without
    // animation.
    const RoutineHandle shown = next->ShownBy()->ShowDialog(next, Background(), finished);
    co_await shown;
  }
  if (Background().HidesScreen()) SetBackgroundObjects(false);
}

// Only one that closes while it is seen goes slowly.
RoutineHandle DialogService::Hide(const DialogImpl& dialog, bool finished) const {
  if (finished && !dialog.SkipsAnimation()) return dialog.ShownBy()->HideDialog(Background());
  dialog.ShownBy()->HideDialogInstant(Background());
  return {};
}

void DialogService::AddContextLog(std::string_view step, DialogResult result) const {
  error_service_->AddContextLog(step, {{{"result", result == DialogResult::Ok ? "Ok" : "Abort"}}});
}

// Covered dialogs count too. The blurs are added up because each has a picture of its own: two
// that blur and one that does not give 2.
DialogBackground DialogService::Background() const {
  DialogBackground background;
  for (const Shared<DialogImpl>& dialog : dialog_stack_) {
    const ShowDialogParameters& parameters = dialog->ShowParameters();
    background.image |= parameters.show_background_image;
    background.blurs += parameters.blur_background;
    background.fade |= parameters.fade_background;
  }
  return background;
}

void DialogService::SetBackgroundObjects(bool show) const {
  for (const Ref<SceneObject>& object : background_objects_) {
    if (!object) continue;
    // With a Canvas only that is switched and the object stays active; otherwise the whole object
    // is.
    Canvas* const canvas = object->GetComponent<Canvas>();
    canvas ? canvas->SetEnabled(show) : object->SetActive(show);
  }
}

}  // namespace OrvikGames::Tamsic
