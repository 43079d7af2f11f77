#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "api/i_api_provider.h"
#include "engine/container/need.h"
#include "engine/loop/clock.h"
#include "engine/text/format.h"
#include "engine/text/percent.h"

namespace OrvikGames::Tamsic {

// Fills the ids into a path such as "/items/v1/{0}/buy". Some come from what other players wrote, so none of them can
// become more than one segment, or one value of the query.
template <class... Ids>
std::string ApiPath(std::string_view pattern, const Ids&... ids) {
  return Format(pattern, EscapeForUrl(ToText(ids))...);
}

// What the groups of endpoints have in common, so that each of their calls is one line. These all go with the session
// and the headers of the client; without a type, the answer is an acknowledgement.
class EndpointGroup : public HasNeeds {
 protected:
  // A record, or none.
  struct Body {
    Body() = default;
    template <Record T>
    Body(const T& record) : value(std::in_place, record) {}
    template <Record T>
    Body(const std::optional<T>& record) {
      if (record) value.emplace(*record);
    }

    std::optional<AnyValue> value;
  };

  template <class Answer>
  Observable<Answer> Get(std::string path) const {
    return Send<Answer>(Call("GET", std::move(path)));
  }
  template <class Answer = Unit>
  Observable<Answer> Post(std::string path, Body body = {}) const {
    return Send<Answer>(Call("POST", std::move(path), body));
  }
  Observable<Unit> Put(std::string path, Body body) const { return Send<Unit>(Call("PUT", std::move(path), body)); }
  Observable<Unit> Delete(std::string path) const { return Send<Unit>(Call("DELETE", std::move(path))); }

  // For calls that differ from the above. The body is written at once.
  IApiProvider::Prepare Call(std::string method, std::string path, Body body = {}) const;
  // The backend may hold back its answer for minutes: until there is news, or an opponent.
  static IApiProvider::Prepare Held(IApiProvider::Prepare call);
  template <class Answer>
  Observable<Answer> Send(IApiProvider::Prepare call) const {
    return api_->Request<Answer>(std::move(call), /*authenticated=*/true, /*send_client_headers=*/true);
  }
  template <class Answer>
  Observable<Answer> SendWithoutSession(IApiProvider::Prepare call) const {
    return api_->Request<Answer>(std::move(call), /*authenticated=*/false, /*send_client_headers=*/true);
  }

  // Turns the offsets of an answer into moments as it arrives.
  auto WithTimes() const {
    return Map([&clock = *clock_](auto answer) {
      answer.CalculateTimes(clock.Now());
      return answer;
    });
  }

  Need<IApiProvider> api_{this};
  Need<const Clock> clock_{this};
};

}  // namespace OrvikGames::Tamsic
