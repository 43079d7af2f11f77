#pragma once

#include <deque>

#include "engine/container/named.h"
#include "engine/container/need.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/i_error_handler.h"

namespace OrvikGames::Tamsic {

class IDialog;
class IDialogService;
class Scene;
class Scenes;
struct ErrorCodeMapping;

// What all handlers have in common that show errors: one error is on the screen, and the others wait for their turn.
class QueueingErrorHandler : public IErrorHandler, public IDisposable, public HasNeeds {
 public:
  Observable<std::optional<ErrorDisplay>> CurrentError() const final { return current_error_; }
  bool DismissError(const ErrorDisplay& error, std::chrono::milliseconds delay) final;
  void DismissAllErrors() final;

  void Dispose() override { pause_.Dispose(); }

 protected:
  struct PendingException {
    ErrorDisplay error_display;
    // Where it is shown, if not on the common screen. It closes with the error.
    Shared<IDialog> dialog = nullptr;
    LastValueSubject<Unit> subject = {};
  };
  using Pending = Shared<PendingException>;

  // Shows the first of them, if there is one.
  virtual void ShowNextError();
  // Returns false if it is not among them any more.
  bool Remove(const Pending& error, std::chrono::milliseconds delay);
  static void Finish(const Pending& error);

  // The first is the one that is shown, but for the pause after a dismissal.
  std::deque<Pending> pending_;

 private:
  BehaviourSubject<std::optional<ErrorDisplay>> current_error_{std::nullopt};
  SubscriptionSlot pause_;
};

// Shows the oldest error first, in the scene "ErrorDisplay" above everything else. That scene is there only while there
// are errors.
class GenericErrorHandler final : public QueueingErrorHandler {
 public:
  Observable<Unit> ReportException(const ErrorDisplay& error_display) override;

 private:
  void ShowNextError() override;

  Need<Scenes> scenes_{this};
  Need<Scene> home_{this};

  bool scene_loaded_ = false;
};

// Shows the newest error first, each in the dialog that the table names for its code. An error lasts as long as its
// dialog, whichever of them ends the other. One whose dialog cannot be shown goes to the generic handler.
class DialogErrorHandler final : public QueueingErrorHandler {
 public:
  Observable<Unit> ReportException(const ErrorDisplay& error_display) override;

  void Dispose() override;

 private:
  Shared<IDialog> OpenDialog(const ErrorDisplay& error_display, const Shared<bool>& was_seen);
  void OnClosed(const Pending& error, bool was_seen);

  OptionalNeed<const ErrorCodeMapping> error_code_mapping_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IErrorHandler, ErrorHandlerType::Generic> generic_{this};

  Subscriptions results_;
};

// For errors that the player need not see: each counts as dismissed at once.
class DummyErrorHandler final : public IErrorHandler {
 public:
  Observable<std::optional<ErrorDisplay>> CurrentError() const override { return current_error_; }
  Observable<Unit> ReportException(const ErrorDisplay&) override { return Return(Unit()); }
  bool DismissError(const ErrorDisplay&, std::chrono::milliseconds) override { return true; }
  void DismissAllErrors() override {}

 private:
  const BehaviourSubject<std::optional<ErrorDisplay>> current_error_{std::nullopt};
};

}  // namespace OrvikGames::Tamsic
