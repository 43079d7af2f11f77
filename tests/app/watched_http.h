#pragma once

#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/net/http_client.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// The real network, which also tells whether an answer is on its way.
class WatchedHttp final : public IHttpClient {
 public:
  Observable<Shared<const HttpResponse>> Send(WebRequest request) override {
    // The server holds these until there is news.
    const bool is_held = request.address.find("/me/changes") != std::string::npos;
    const auto call = std::make_shared<Call>();
    if (!is_held) calls_.push_back(call);
    return client_.Send(std::move(request)) | Finally([call] { call->is_over = true; });
  }

  // Of those that nobody has waited for in vain yet.
  bool IsAwaitingAnswer() {
    const auto latest = std::chrono::steady_clock::now() - 2s;
    std::erase_if(calls_, [&](const std::weak_ptr<const Call>& open) {
      const auto call = open.lock();
      return !call || call->is_over || call->sent_at < latest;
    });
    return !calls_.empty();
  }

 private:
  struct Call {
    const std::chrono::steady_clock::time_point sent_at = std::chrono::steady_clock::now();
    bool is_over = false;
  };

  HttpClient client_;
  std::vector<std::weak_ptr<const Call>> calls_;
};

}  // namespace OrvikGames::Tamsic
