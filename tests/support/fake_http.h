/*
 * Holds back the answer to every request. Send stores the request beside a subject and returns
 * that subject; later the test picks the exchange from the list and answers, refuses or loses it.
 */
#pragma once

#include <deque>

#include "engine/net/http_client.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

// Keeps each request until the test answers it.
class FakeHttp final : public IHttpClient {
 public:
  struct Exchange {
    void Answer(std::string body) {
      outcome.Yield(std::make_shared<HttpResponse>(HttpResponse{200, {}, std::move(body)}));
    }
    void Refuse(const std::string& code, const std::string& params = "") {
      // The params are pasted in as raw JSON and nothing is escaped. Code full with params {"n":1}
      // gives {"code":"full","params":{"n":1}}; without params that member is left out.
      const std::string more = params.empty() ? "" : R"(,"params":)" + params;
      const HttpResponse response = {400, {}, R"({"code":")" + code + '"' + more + '}'};
      outcome.OnError(std::make_exception_ptr(
          HttpError(HttpFailure::ErrorStatus, "refused", request.method, request.address, response)));
    }
    // It may have been carried out all the same.
    void Lose() {
      const auto failure = HttpFailure::NoAnswer;
      outcome.OnError(std::make_exception_ptr(HttpError(failure, "lost", request.method, request.address, {})));
    }
    // As to a login.
    void Admit(const std::string& account, const std::string& ticket, const std::string& more = "") {
      // Extra members must bring their own leading comma, such as ,"isNew":true, because they
      // follow the ticket directly.
      Answer(R"({"authenticationToken":")" + account + R"(","sessionTicket":")" + ticket + '"' + more + "}");
    }

    bool IsAwaited() const { return outcome.HasObservers(); }
    std::string Header(std::string_view name) const {
      return request.headers.Find(name) ? *request.headers.Find(name) : "none";
    }

    WebRequest request;
    LastValueSubject<Shared<const HttpResponse>> outcome;
  };

  Observable<Shared<const HttpResponse>> Send(WebRequest request) override {
    // Adding to the end of a deque does not move its elements, so a test may hold a reference to
    // an earlier exchange while more requests are sent.
    sent.emplace_back().request = std::move(request);
    return sent.back().outcome;
  }

  std::deque<Exchange> sent;
};

}  // namespace OrvikGames::Tamsic
