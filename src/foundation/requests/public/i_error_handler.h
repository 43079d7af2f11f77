#pragma once

#include <chrono>
#include <optional>

#include "engine/reactive/observable.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {

// The id under which each handler is bound.
enum class ErrorHandlerType { Generic, Dialog, None };

// One way of showing errors. The error service chooses among them, and only their views ask for them besides.
class IErrorHandler {
 public:
  virtual ~IErrorHandler() = default;

  // The one that is shown, if any: now, then at each change.
  virtual Observable<std::optional<ErrorDisplay>> CurrentError() const = 0;
  // Yields once it has been dismissed, however late somebody subscribes.
  virtual Observable<Unit> ReportException(const ErrorDisplay& error_display) = 0;
  // The next one follows after the delay. Returns false, and does nothing, unless this is the one that is shown.
  virtual bool DismissError(const ErrorDisplay& error, std::chrono::milliseconds delay) = 0;
  // With those that have not been shown yet.
  virtual void DismissAllErrors() = 0;
};

}  // namespace OrvikGames::Tamsic
