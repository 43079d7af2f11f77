#pragma once

#include <functional>
#include <string>
#include <vector>

#include "support/api_client.h"

namespace OrvikGames::Tamsic {

// One use of an endpoint, and what must go over the wire for it.
struct ApiCall {
  enum Needs { Session, Headers, Nothing };

  std::string line, body;
  std::function<AnyObservable(ApiClient& client)> make;
  // The error that the local server answers its player past the tutorial with, if it is their first call.
  std::string local_error = "none";
  Needs needs = Session;

  // Yields once the answer has been read.
  Observable<Unit> operator()(ApiClient& client) const;
};

// Every endpoint, at least once.
const std::vector<ApiCall>& AllApiCalls();

}  // namespace OrvikGames::Tamsic
