#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Whether any operation is under way that the busy indicator should cover. Any thread may use it.
class ILoadingCounter {
 public:
  virtual ~ILoadingCounter() = default;

  // The present state, then each change.
  virtual Observable<bool> IsLoading() const = 0;
  // An operation counts until its handle ends.
  virtual Subscription Start() = 0;
};

}  // namespace OrvikGames::Tamsic
