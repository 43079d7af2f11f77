#pragma once

#include "api/records/items.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Turns wildcards into copies of a card.
class IWildcardApi {
 public:
  virtual ~IWildcardApi() = default;

  virtual Observable<Unit> SpendWildcards(const SpendWildcardsRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
