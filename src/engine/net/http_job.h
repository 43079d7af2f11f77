#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <utility>

#include "engine/net/http.h"

#include "handover.h"

namespace OrvikGames::Tamsic {

struct HttpOutcome {
  HttpResponse response = {};
  std::optional<HttpFailure> failure = {};
  std::string problem = {};
};

// What the main thread and the network thread share about one request. Either may be the last to let go of it, so it
// holds plain data and no callbacks.
struct HttpJob {
  explicit HttpJob(WebRequest request) : request(std::move(request)) {}

  const WebRequest request;
  std::atomic<double> progress = 0;
  std::atomic<bool> aborted = false;
  Handover<HttpOutcome> outcome;
};

}  // namespace OrvikGames::Tamsic
