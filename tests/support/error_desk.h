/*
 * Records each reported error and hands back an observable for its dismissal, so that a test
 * decides when the code under test may go on. Both ways of reporting meet in the overload that
 * takes a display, which fills the two lists the test reads.
 */
#pragma once

#include <deque>

#include "engine/reactive/sources.h"
#include "engine/reactive/subject.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {

// An error service whose errors the test dismisses.
class ErrorDesk final : public IErrorService {
 public:
  Observable<Unit> ReportException(const std::exception_ptr& exception) override {
    return ReportException(ErrorDisplay::FromException(exception));
  }
  Observable<Unit> ReportException(const ErrorDisplay& display) override {
    reports.push_back(display);
    // A silent report adds no subject: after one silent and one ordinary report there are two
    // reports but one dismissal, so their indexes no longer match.
    return is_silent ? Return(Unit()) : dismissals.emplace_back();
  }
  void Initialise(int) override {}
  void AddContextLog(std::string_view, const std::optional<Pairs>&) override {}
  void UpdateErrorMetadata(const Pairs&) override {}
  void UpdateErrorMetadata(std::string_view, std::string_view) override {}

  // Every error counts as dismissed at once.
  bool is_silent = false;
  std::vector<ErrorDisplay> reports;
  std::deque<LastValueSubject<Unit>> dismissals;
};

}  // namespace OrvikGames::Tamsic
