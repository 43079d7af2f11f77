/*
 * Gives API tests a client over a fake connection and a clock moved by hand. A test subscribes to
 * a call through a Recording, answers the latest exchange and looks at what was recorded.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/time/manual_time.h"
#include "support/api_client.h"
#include "support/fake_http.h"

namespace OrvikGames::Tamsic {

// The client of a backend that answers when and what the test says.
class ApiFixture : public testing::Test {
 protected:
  ApiFixture() { provider_.SetAPIRoot("https://backend/api"); }

  void LogIn(const std::string& account = "account", const std::string& ticket = "first",
             const std::string& more = "") {
    const Recording login(provider_.Login(account, std::nullopt));
    Last().Admit(account, ticket, more);
    ASSERT_TRUE(login.is_completed);
  }

  // Makes a call, and answers it.
  template <class T>
  T Answered(const Observable<T>& call, const std::string& body) {
    // Subscribing comes before answering, so that the call has been sent and Last is its exchange.
    // An error is thrown to the test, and an answer without a value fails in at().
    const Recording answer(call);
    Last().Answer(body);
    if (answer.error) std::rethrow_exception(answer.error);
    return answer.values.at(0);
  }

  void Pass(Duration span = 0s) {
    time_->Advance(span);
    loop_.RunFrame();
  }
  FakeHttp::Exchange& Last() { return http_.sent.back(); }

  // The order matters: the loop takes the clock, the client takes the connection, and the two
  // references point into the client.
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  FakeHttp http_;
  ApiClient client_{http_};
  IApiProvider& provider_ = client_.provider;
  ITamsicApi& api_ = client_.api;
};

}  // namespace OrvikGames::Tamsic
