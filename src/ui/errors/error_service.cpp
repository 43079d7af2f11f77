/*
 * Turns a failure into an ErrorDisplay, looks up in the error table which handler its code calls
 * for, and passes it to the IErrorHandler that the container holds under that type. The overload
 * for exceptions logs first and then goes through the one for displays, so both end in the same
 * choice. Beside that it feeds the crash reporter: the player's id and the cluster follow the
 * repository through subscriptions, and each context log rewrites the numbered contextLog entries.
 * All metadata ends in the overload that takes a single key and value.
 */
#include "error_service.h"

#include "api/records/backend_settings.h"
#include "api/records/player_profile.h"
#include "engine/container/container.h"
#include "engine/device/crash_reporter.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"
#include "game/state/game_state_repository.h"
#include "ui/errors/error_code_mapping.h"

namespace OrvikGames::Tamsic {

void ErrorService::Initialise(int context_log_size) {
  // The entries logged so far move into the buffer of the new size, so that what happened before
  // this call still reaches the crash report.
  SlidingBuffer<ErrorContext> earlier = std::exchange(context_log_, SlidingBuffer<ErrorContext>(context_log_size));
  for (ErrorContext& entry : earlier.Drain()) context_log_.Add(std::move(entry));

  // Without this, a second call would leave two subscriptions writing the same key.
  subscriptions_.Clear();
  KeepAsMetadata("playerId", repository_->PlayerProfile() | Map(&PlayerProfile::id));
  KeepAsMetadata("cluster", repository_->ServerInfo() | Map(&ServerInfo::cluster));
}

void ErrorService::KeepAsMetadata(std::string key, const Observable<std::string>& values) {
  // The lambda owns the key, since it runs long after this call has returned.
  const auto write = [this, key = std::move(key)](const std::string& value) { UpdateErrorMetadata(key, value); };
  (values | Distinct()).Subscribe(write).AddTo(subscriptions_);
}

Observable<Unit> ErrorService::ReportException(const std::exception_ptr& exception) {
  logger_->Exception(exception);
  ErrorDisplay display = ErrorDisplay::FromException(exception);
  // It names addresses and parsers, unless it was written for players: then the texts translate it.
  if (!texts_->IsKnown(display.description)) display.description.clear();
  return ReportException(display);
}

Observable<Unit> ErrorService::ReportException(const ErrorDisplay& error_display) {
  const ErrorHandlerType type = error_code_mapping_
                                    ? error_code_mapping_->GetErrorInfoForErrorCode(error_display.code).handler
                                    : ErrorHandlerType::Generic;
  return container_->Resolve<IErrorHandler>(type)->ReportException(error_display);
}

void ErrorService::AddContextLog(std::string_view log, const std::optional<Pairs>& kvs) {
  std::string line = Format("{0} KVs:", log);
  for (const auto& [key, value] : kvs.value_or(Pairs())) line += Format(" key:{0} value:{1}", key, value);
  logger_->Info(line);

  context_log_.Add({std::string(log), kvs, clock_->Now()});
  Pairs metadata;
  std::size_t age = context_log_.Count();
  // The entry visited last gets number 1: three entries become contextLog3, contextLog2 and
  // contextLog1. An entry's number therefore grows as newer ones arrive, and its text moves to
  // another key.
  for (const ErrorContext& entry : context_log_) metadata[Format("contextLog{0}", age--)] = ToJsonText(entry);
  UpdateErrorMetadata(metadata);
}

void ErrorService::UpdateErrorMetadata(const Pairs& kvs) {
  for (const auto& [key, value] : kvs) {
    // Caught for each pair, so that one that fails does not keep the rest out of the report.
    try {
      UpdateErrorMetadata(key, value);
    } catch (const std::exception&) {
      Log::ErrorFormat("Failed to add {0} - {1} to Error Metadata", key, value);
    }
  }
}

void ErrorService::UpdateErrorMetadata(std::string_view key, std::string_view value) {
  crash_reporter_->SetUserMetadata(key, value);
}

}  // namespace OrvikGames::Tamsic
