#pragma once

#include <vector>

#include "api/records/accounts.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {

class IGameConfig;

// By which the backend knows the accounts that were played on this device.
AccountToken TokenOfDevice(const IGameConfig& game_config);
// The accounts that were found, each once: several tokens may lead to the same one.
std::vector<AccountConfig> DistinctAccounts(const RestoreAccountResponse& response);
// An answer with which the player cannot go on. The code says what he reads.
RequestException UselessAnswer(const char* code);

}  // namespace OrvikGames::Tamsic
