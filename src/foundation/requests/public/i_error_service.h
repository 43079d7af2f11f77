#pragma once

#include <exception>
#include <optional>
#include <string>
#include <string_view>

#include "engine/reactive/observable.h"
#include "engine/records/ordered_map.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {

// Tells the player of what has failed, and remembers the steps that led there.
class IErrorService {
 public:
  using Pairs = OrderedMap<std::string, std::string>;

  virtual ~IErrorService() = default;

  // Sets how many steps it remembers; those so far carry over. From now on crash reports name the player and the
  // cluster.
  virtual void Initialise(int context_log_size) = 0;

  // Logs and shows it within the call. The stream yields once it has been dismissed. The player reads the text for its
  // code; the message itself is for the log, unless the texts have it as a key.
  virtual Observable<Unit> ReportException(const std::exception_ptr& exception) = 0;
  // The same without the log. The description is for the player, and shown where there is no text for the code.
  virtual Observable<Unit> ReportException(const ErrorDisplay& error_display) = 0;
  // For coarse steps, never for each frame.
  virtual void AddContextLog(std::string_view log, const std::optional<Pairs>& kvs = {}) = 0;

  // For crash reports. A pair that they have no room for is logged and left out; on its own, it throws.
  virtual void UpdateErrorMetadata(const Pairs& kvs) = 0;
  virtual void UpdateErrorMetadata(std::string_view key, std::string_view value) = 0;
};

}  // namespace OrvikGames::Tamsic
