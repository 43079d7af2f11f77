/*
 * Lets a test send player changes by hand to whoever watches the service. Polling has no effect,
 * so a change arrives whether it was started, stopped or neither.
 */
#pragma once

#include <memory>
#include <string_view>

#include "api/records/player_changes.h"
#include "engine/reactive/reactive.h"
#include "game/state/i_player_changes_service.h"

namespace OrvikGames::Tamsic {

// What the feed tells, without the feed.
struct FakePlayerChanges final : IPlayerChangesService {
  Observable<Shared<const PlayerChangeResponse>> PlayerChangeObservable() const override { return changes; }
  Observable<Unit> ChangesMissed() const override { return {}; }
  Observable<Unit> PrecacheLatestOffset() override { return Return(Unit()); }
  void StartPolling() override {}
  void StopPolling() override {}
  void Dispose() override {}

  void Push(PlayerChangeType type, std::string_view payload) {
    // The payload is parsed here, so it has to be JSON text; the watchers get the parsed value
    // together with the type.
    changes.OnNext(std::make_shared<const PlayerChangeResponse>(PlayerChangeResponse{type, Json::Parse(payload)}));
  }

  Subject<Shared<const PlayerChangeResponse>> changes;
};

}  // namespace OrvikGames::Tamsic
