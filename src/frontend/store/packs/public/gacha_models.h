#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"
#include "foundation/types/price.h"

namespace OrvikGames::Tamsic {

enum class GachaSlotState {
  Invalid,
  Awarded,   // has just landed there
  Unlocked,  // can be started
  Locked,    // has to wait, since another one is unlocking
  Opening,
  Open,
  Empty
};

struct GachaSlotModel {
  GachaSlotState state = GachaSlotState::Invalid;
  std::string pack_id;
  int open_delay = 0;  // the seconds that it takes
  std::optional<Instant> countdown;
  int rank = 0;                        // from 1
  std::optional<Tamsic::Price> price;  // of skipping the rest of the time
  bool ftue = false;
  bool can_interact_when_locked = false;
  Delegate<> on_open_clicked;
};

enum class KillPackState { Invalid, Loading, Unlocked, Locked, Open };

// Unlocked while skulls are collected, locked for a time after it was opened.
struct KillPackModel {
  KillPackState state = KillPackState::Invalid;
  std::optional<Instant> deadline;
  int player_kills = 0, target_kills = 0;
};

enum class FreePackState { Invalid, Locked, Unavailable, Open };

struct FreePackModel {
  FreePackState state = FreePackState::Invalid;
  std::optional<Instant> deadline;
  bool enabled = false;
  std::string ad_placement_id;
  Delegate<> on_clicked;
};

struct SkipTimerModel {
  std::string pack_id;
  std::optional<Tamsic::Price> price;
  // Yields when the pack can be opened.
  std::function<Observable<Unit>()> on_purchase_clicked;
};

}  // namespace OrvikGames::Tamsic
