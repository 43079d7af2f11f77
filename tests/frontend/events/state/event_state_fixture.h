#pragma once

#include <string>

#include "api/records/live_events.h"
#include "engine/device/lifecycle.h"
#include "foundation/requests/loading_counter.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"
#include "support/fake_metrics.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {

// The real state of the events on a backend that the test plays.
class EventStateTest : public GameStateTest {
 protected:
  static constexpr char events_call[] = "/live-events/v3/", future_call[] = "/live-events/v3/future",
                        boards_call[] = "/live-events/v3/leaderboards", profile_call[] = "/players/v4/me/?fields=";

  EventStateTest() {
    Bind<ILoadingCounter>(loading_);
    Bind<IMetricsService>(metrics_);
    Bind<Lifecycle>(lifecycle_);
  }

  // The first to ask for it makes it.
  LiveEventState& State() { return *house_.Resolve<LiveEventState>(); }

  // Members of the object that lists the events by their ids.
  void Announce(const std::string& events, bool future = false) {
    repository.SetLiveEvents(FromJsonText<LiveEventsResponse>(R"({"liveEvents":{)" + events + "}}"), future);
  }
  // This is now the player.
  void Play(const std::string& members) {
    const auto profile = ProfileWith(members);
    repository.QueuePlayerProfile(profile);
    repository.SetPlayerProfile(profile);
  }

  LoadingCounter loading_;
  FakeMetrics metrics_;
  Lifecycle lifecycle_;
  Container house_{services, House()};

 private:
  static Bindings House() {
    Bindings house;
    house.Single<LiveEventRequests>();
    house.Single<LiveEventState>();
    return house;
  }
};

}  // namespace OrvikGames::Tamsic
