#pragma once

#include <memory>
#include <vector>

#include "engine/net/http.h"

namespace OrvikGames::Tamsic {

class NetworkThread;

// Requests run side by side on one thread of their own, none waits for another, and the next ones share their
// connections. Belongs to the main thread; destroying it aborts what is under way, and nobody hears of it.
class HttpClient final : public IHttpClient {
 public:
  HttpClient();
  ~HttpClient() override;

  Observable<Shared<const HttpResponse>> Send(WebRequest request) override;

 private:
  class Exchange;

  void Step();

  std::unique_ptr<NetworkThread> network_;
  std::vector<Shared<Exchange>> open_;
  Subscription frames_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
