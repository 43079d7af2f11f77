#pragma once

#include <type_traits>
#include <variant>

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// Which rule answers which request. A rule takes the call and, if there is a body, its record. It returns a record, or
// nothing for an acknowledgement, or a Later.
class Routes {
 public:
  using Outcome = std::variant<Json, Later>;
  enum Access { WithSession, ForAnybody };

  struct Route {
    std::string method;
    std::vector<std::string> path;
    Access access;
    std::function<Outcome(Call& call, std::string_view body)> rule;
  };

  // The pattern is a method and a path, in which "*" stands for any one segment: "POST /items/v1/*/buy".
  template <class Result, class... Body>
  void Add(std::string_view pattern, Result (*rule)(Call&, const Body&...), Access access = WithSession) {
    AddRoute(pattern, access, [rule](Call& call, [[maybe_unused]] std::string_view body) -> Outcome {
      const auto apply = [&]() -> Result { return rule(call, FromJsonText<Body>(body.empty() ? "null" : body)...); };
      if constexpr (std::is_void_v<Result>) {
        apply();
        return Json(Json::Object());
      } else if constexpr (std::is_same_v<Result, Later>) {
        return apply();
      } else {
        return ToJson(apply());
      }
    });
  }
  // Always the same answer.
  template <class Answer>
  void Add(std::string_view pattern, const Answer& (*answer)(), Access access = WithSession) {
    AddRoute(pattern, access, [answer](Call&, std::string_view) { return ToJson(answer()); });
  }
  // For what is only taken note of; see Backend::ReportsTo().
  void Acknowledge(std::string_view pattern);

  // The route that names the most of the path, with what stands in its open segments. Null if there is none.
  const Route* Find(const BackendRequest& request, std::vector<std::string>& ids) const;

 private:
  void AddRoute(std::string_view pattern, Access access, decltype(Route::rule) rule);

  std::vector<Route> routes_;
};

// Each in the file of its name.
void AddAccountRules(Routes& routes);
void AddPlayerRules(Routes& routes);
void AddStoreRules(Routes& routes);
void AddCollectionRules(Routes& routes);
void AddBattleRules(Routes& routes);
void AddDuelRules(Routes& routes);
void AddEventRules(Routes& routes);
void AddLeaderboardRules(Routes& routes);
void AddClanRules(Routes& routes);
void AddChatRules(Routes& routes);
void AddInboxRules(Routes& routes);

}  // namespace OrvikGames::Tamsic::Server
