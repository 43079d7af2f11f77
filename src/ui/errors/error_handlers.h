#pragma once

#include <deque>

#include "engine/container/need.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/i_error_handler.h"

namespace OrvikGames::Tamsic {

class Scene;
class Scenes;

// Shows one error at a time, the oldest first, in the scene "ErrorDisplay" above everything else. That scene is there
// only while there are errors.
class GenericErrorHandler final : public IErrorHandler, public IDisposable, public HasNeeds {
 public:
  Observable<std::optional<ErrorDisplay>> CurrentError() const override { return current_error_; }
  Observable<Unit> ReportException(const ErrorDisplay& error_display) override;
  bool DismissError(const ErrorDisplay& error, std::chrono::milliseconds delay) override;
  void DismissAllErrors() override;

  void Dispose() override { pause_.Dispose(); }

 private:
  struct PendingException {
    ErrorDisplay error_display;
    Shared<LastValueSubject<Unit>> subject = std::make_shared<LastValueSubject<Unit>>();
  };

  void ShowNextError();

  Need<Scenes> scenes_{this};
  Need<Scene> home_{this};

  BehaviourSubject<std::optional<ErrorDisplay>> current_error_{std::nullopt};
  // The first is the one that is shown, but for the pause after a dismissal.
  std::deque<PendingException> pending_;
  bool scene_loaded_ = false;
  SubscriptionSlot pause_;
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
