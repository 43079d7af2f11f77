/*
 * Counts the loads under way and publishes whether there are any: Start adds one, and the
 * subscription it returns takes that one off.
 */
#pragma once

#include "engine/reactive/subject.h"
#include "foundation/requests/i_loading_counter.h"

namespace OrvikGames::Tamsic {

struct FakeLoadingCounter final : ILoadingCounter {
  Observable<bool> IsLoading() const override { return is_loading; }
  Subscription Start() override {
    is_loading.Set(++running_ > 0);
    // After two starts and one end the count is 1, so loading stays true. The action holds this,
    // so the counter must outlive its subscriptions.
    return Subscription([this] { is_loading.Set(--running_ > 0); });
  }

  Property<bool> is_loading;

 private:
  int running_ = 0;
};

}  // namespace OrvikGames::Tamsic
