#pragma once

#include <algorithm>
#include <chrono>
#include <exception>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/net/http_client.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// The real network, which also counts the calls that have no answer yet. Live art does not count: it is fetched in the
// background, and nobody waits for all of it.
class WatchedHttp final : public IHttpClient {
 public:
  Observable<Shared<const HttpResponse>> Send(WebRequest request) override {
    if (!far_.empty() && request.address.starts_with(far_)) request.address.replace(0, far_.size(), near_);
    const auto call = std::make_shared<Call>(Call{request.address});
    if (request.address.find("/LiveAssets/") == std::string::npos) calls_.push_back(call);
    const auto end = [call] { call->is_over = true; };
    // Not just once the subscription is over: it may last for as long as the player looks at what the answer brought.
    return client_.Send(std::move(request)) | Do([end](const auto&) { end(); }) |
           DoOnError([end](const std::exception_ptr&) { end(); }) | Finally(end);
  }

  // What is sent to an address far away goes to another one, which stands in for it.
  void Redirect(std::string far, std::string near) { far_ = std::move(far), near_ = std::move(near); }

  // Those that the server holds for long are among them.
  int CountCallsTo(std::string_view server) {
    std::erase_if(calls_, [](const auto& call) { return call.expired() || call.lock()->is_over; });
    return static_cast<int>(
        std::ranges::count_if(calls_, [&](const auto& call) { return call.lock()->address.starts_with(server); }));
  }
  // Whether one of them is young enough to be worth waiting for.
  bool HasRecentCall() const {
    const auto earliest = std::chrono::steady_clock::now() - 3s;
    return std::ranges::any_of(calls_, [&](const auto& open) {
      const auto call = open.lock();
      return call && !call->is_over && call->sent_at > earliest;
    });
  }

 private:
  struct Call {
    const std::string address;
    const std::chrono::steady_clock::time_point sent_at = std::chrono::steady_clock::now();
    bool is_over = false;
  };

  HttpClient client_;
  std::string far_, near_;
  std::vector<std::weak_ptr<const Call>> calls_;
};

}  // namespace OrvikGames::Tamsic
