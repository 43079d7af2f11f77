/*
 * Posts a request to spend wildcards just as it is given, with an answer that carries no data.
 */
#pragma once

#include "api/i_wildcard_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class WildcardApi final : public IWildcardApi, public EndpointGroup {
 public:
  Observable<Unit> SpendWildcards(const SpendWildcardsRequest& request) override {
    return Post("/wildcards/v1/spend", request);
  }
};

}  // namespace OrvikGames::Tamsic
