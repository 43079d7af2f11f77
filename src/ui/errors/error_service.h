/*
 * Declares the error service, which is both the place where errors are reported and the keeper of
 * the crash report's metadata. Its collaborators come from the container through the Need members.
 * Initialise sets the length of the context log and starts the subscriptions, and Dispose ends
 * them.
 */
#pragma once

#include "api/records/error_context.h"
#include "engine/container/need.h"
#include "foundation/helpers/sliding_buffer.h"
#include "foundation/requests/i_error_service.h"

namespace OrvikGames::Tamsic {

class Clock;
class Container;
class CrashReporter;
class GameStateRepository;
class IGameLogger;
class TextTables;
struct ErrorCodeMapping;

// Hands each error to the handler that the table names for its code, and keeps the crash report informed.
class ErrorService final : public IErrorService, public IDisposable, public HasNeeds {
 public:
  void Initialise(int context_log_size) override;
  Observable<Unit> ReportException(const std::exception_ptr& exception) override;
  Observable<Unit> ReportException(const ErrorDisplay& error_display) override;
  void AddContextLog(std::string_view log, const std::optional<Pairs>& kvs) override;
  void UpdateErrorMetadata(const Pairs& kvs) override;
  void UpdateErrorMetadata(std::string_view key, std::string_view value) override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void KeepAsMetadata(std::string key, const Observable<std::string>& values);

  Need<Container> container_{this};
  // May be absent; then errors go to the generic handler whatever their code.
  OptionalNeed<const ErrorCodeMapping> error_code_mapping_{this};
  Need<IGameLogger> logger_{this};
  Need<GameStateRepository> repository_{this};
  Need<CrashReporter> crash_reporter_{this};
  Need<const Clock> clock_{this};
  Need<const TextTables> texts_{this};

  // Usable before Initialise, which swaps in a buffer of the size it is given and carries the
  // entries over.
  SlidingBuffer<ErrorContext> context_log_{10};
  // Their callbacks hold a bare pointer to this service, so they must not outlive it.
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
