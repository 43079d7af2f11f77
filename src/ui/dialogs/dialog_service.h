#pragma once

#include <optional>
#include <string_view>

#include "engine/reactive/subject.h"
#include "engine/scene/component.h"
#include "foundation/helpers/coro_queue.h"
#include "ui/dialogs/i_dialog_processor.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

class IErrorService;
class IGameLogger;

// Works through the requests to open and to close, one at a time. Of the open dialogs, the top one is seen.
class DialogService final : public Component, public IDialogService {
 public:
  Observable<bool> DialogVisible() const override { return dialog_visible_; }
  Observable<std::string> VisibleDialog() const override { return visible_dialog_; }
  bool HasAvailableProcessors() const override { return !dialog_processors_.empty(); }
  void Init(const DialogInitialisationOptions& options) override;
  Shared<IDialog> ShowDialog(ShowDialogParameters parameters) override;
  Subscription RegisterProcessor(IDialogProcessor& processor) override;
  void HideAllFloatingDialogs(DialogResult result, bool skip_animation) override;
  void HideAllDialogs(DialogResult result, bool skip_animation) override;
  std::vector<std::string> GetDialogStackSceneNames() const override;
  void ShowFriendlyPvPInputBlocker() override;
  void HideFriendlyPvPInputBlocker() override;

 private:
  class DialogImpl;
  // Empty once the processor has gone, for all that still hold it.
  using Processor = Shared<IDialogProcessor*>;

  void OnInitialise() override;
  void OnEnable() override { Routines().Start(HandleRequests()); }

  Routine HandleRequests();
  void PublishTop();
  bool IsBlocked() const;
  Shared<DialogImpl> TakeRequest();
  Routine Open(Shared<DialogImpl> dialog);
  Routine Finish(Shared<DialogImpl> dialog);
  Routine Swap(Shared<DialogImpl> previous, Shared<DialogImpl> next, bool finished);
  RoutineHandle Hide(const DialogImpl& dialog, bool finished) const;

  void CloseAbove(std::size_t index, DialogResult result, bool skip_animation);
  void Forget(const Processor& processor);
  IDialogProcessor* FriendlyPvPInputBlocker() const;
  void AddContextLog(std::string_view step, DialogResult result) const;

  DialogBackground Background() const;
  void SetBackgroundObjects(bool show) const;

  Need<IGameLogger> logger_{this};
  Need<IErrorService> error_service_{this};

  std::vector<Processor> dialog_processors_;
  CoroQueue<Shared<DialogImpl>> dialog_queue_;
  std::vector<Shared<DialogImpl>> dialog_stack_;
  // For how many of them there is a picture of what lies beneath.
  std::size_t current_blur_level_ = 0;
  Property<bool> dialog_visible_;
  Property<std::string> visible_dialog_;
  std::vector<Ref<SceneObject>> background_objects_;
};

}  // namespace OrvikGames::Tamsic
