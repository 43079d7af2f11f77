#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// Why there may be no card of this id: for the log, one reason on each line.
std::string ReasonsOfMissingCard(const std::string& character_id, const std::string& cluster, bool is_admin);

}  // namespace OrvikGames::Tamsic
