#pragma once

#include <string>
#include <vector>

#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

// An answer of the backend that names these, and the first of them twice.
inline std::string Found(const std::vector<std::string>& ids) {
  Json accounts = Json::Array();
  const auto add = [&](const std::string& id) {
    accounts.AsArray()->push_back(Json::Object{{"profileID", id}, {"authenticationToken", id + "-token"}});
  };
  if (!ids.empty()) add(ids.front());
  for (const std::string& id : ids) add(id);
  return ToText(Json::Object{{"accounts", accounts}});
}

}  // namespace OrvikGames::Tamsic
