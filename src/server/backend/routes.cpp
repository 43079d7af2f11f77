/*
 * Fills the table of routes and picks from it the one that answers a request. Every way of adding
 * a route ends in AddRoute, and Find then compares method and segments one by one.
 */
#include "routes.h"

#include <algorithm>

#include "engine/text/split.h"

namespace OrvikGames::Tamsic::Server {

void Routes::Acknowledge(std::string_view pattern) {
  const std::string path(pattern.substr(pattern.find('/')));
  AddRoute(pattern, WithSession, [path](Call& call, std::string_view body) {
    call.surroundings.Note(path, {call.player_id, body.empty() ? Json() : Json::Parse(body)});
    return Json(Json::Object());
  });
}

void Routes::AddRoute(std::string_view pattern, Access access, decltype(Route::rule) rule) {
  const std::vector<std::string_view> words = Split(pattern, '/');
  routes_.push_back({std::string(words.front()), {words.begin() + 1, words.end()}, access, std::move(rule)});
}

const Routes::Route* Routes::Find(const BackendRequest& request, std::vector<std::string>& ids) const {
  const Route* best = nullptr;
  for (const Route& route : routes_) {
    std::vector<std::string> open;
    const auto fits = [&](const std::string& wanted, const std::string& segment) {
      if (wanted == "*") open.push_back(segment);
      return wanted == "*" || wanted == segment;
    };
    if (route.method != request.method || !std::ranges::equal(route.path, request.path, fits)) continue;
    // At this point ids belongs to the best route so far, so its size tells how many segments that
    // one left open. Fewer win, and of equals the one added first stays.
    if (best && ids.size() <= open.size()) continue;
    best = &route;
    ids = std::move(open);
  }
  return best;
}

}  // namespace OrvikGames::Tamsic::Server
