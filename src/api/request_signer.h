#pragma once

#include <string>
#include <string_view>

#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class IHttpRequest;

namespace RequestSigner {

// Proves that a request comes from an administrator, with the headers "date" and "admin-auth". Its method, its path and
// its other headers must be set.
void SignRequest(const std::string& api_root, IHttpRequest& request, std::string_view access_key,
                 std::string_view secret_access_key, Instant now);

}  // namespace RequestSigner

}  // namespace OrvikGames::Tamsic
