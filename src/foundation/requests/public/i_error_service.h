#pragma once

#include <exception>
#include <optional>
#include <string>
#include <string_view>

#include "engine/reactive/observable.h"
#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

// Tells the player of what has failed, and remembers the steps that led there.
class IErrorService {
 public:
  using Pairs = OrderedMap<std::string, std::string>;

  virtual ~IErrorService() = default;

  // Logs and shows it within the call. The stream yields once it has been dismissed.
  virtual Observable<Unit> ReportException(const std::exception_ptr& exception) = 0;
  // For coarse steps, never for each frame.
  virtual void AddContextLog(std::string_view log, const std::optional<Pairs>& kvs = {}) = 0;
};

}  // namespace OrvikGames::Tamsic
