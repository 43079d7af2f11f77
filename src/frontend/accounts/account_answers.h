#pragma once

#include <string>
#include <vector>

#include "api/records/accounts.h"
#include "engine/reactive/observable.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {

class IGameConfig;
class IPlatformLoginService;

// By which the backend knows the accounts that were played on this device.
AccountToken TokenOfDevice(const IGameConfig& game_config);
// The same for a code that the player has written down.
AccountToken TokenOfCode(const std::string& code);
// The accounts that were found, each once: several tokens may lead to the same one.
std::vector<AccountConfig> DistinctAccounts(const RestoreAccountResponse& response);
// An answer with which the player cannot go on. The code says what he reads.
RequestException UselessAnswer(const char* code);
// For requests with the token of the sign-in: once it has expired, the next try would fail as well.
AnyOperator RenewExpiredToken(IPlatformLoginService& platform_login);

}  // namespace OrvikGames::Tamsic
