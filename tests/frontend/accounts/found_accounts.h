#pragma once

#include <string>
#include <vector>

#include "api/records/accounts.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// An answer of the backend that names these, and the first of them twice.
inline std::string Found(const std::vector<std::string>& ids) {
  RestoreAccountResponse answer;
  for (const std::string& id : ids)
    answer.accounts.push_back({.profile_id = id, .authentication_token = id + "-token"});
  if (!ids.empty()) answer.accounts.push_back(answer.accounts.front());
  return ToJsonText(answer);
}

}  // namespace OrvikGames::Tamsic
