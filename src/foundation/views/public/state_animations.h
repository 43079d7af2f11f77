/*
 * Numbers the states that callers hand to a StateAnimation. The number less one is the index of
 * the entry that plays, so the order here must match the order of the entries in the scene:
 * DialogAnimState::Show is 1 and plays the first.
 */
#pragma once

// The states of the controls that a StateAnimation moves. None never plays.

namespace OrvikGames::Tamsic {

// ArrivalA is 6 and so plays the entry at index 5; ArrivalA_Enemy is 11 and plays the one at index
// 10.
enum class BattleCardAnimState {
  None,
  PlayerCardKilled,
  PlayerCaptainKilled,
  EnemyCardKilled,
  EnemyCaptainKilled,
  MeleeAttack,
  ArrivalA,
  ArrivalB,
  ArrivalC,
  ArrivalD,
  ArrivalE,
  ArrivalA_Enemy,
  ArrivalB_Enemy,
  ArrivalC_Enemy,
  ArrivalD_Enemy,
  ArrivalE_Enemy,
  PreviewAttackDown,
  PreviewAttackUp,
  Drag,
  Idle,
};

enum class GachaAnimState { None, Default, Skipped };

enum class GachaSlotAnimState {
  None,
  EmptyToAwarded,
  AwardedToUnlocked,
  AwardedToLocked,
  UnlockedToOpening,
  OpeningToOpen,
  UnlockedToLocked,
  LockedToUnlocked,
  LockedToOpen,
  Empty,
  FTUE,
};

// Open is 2 here but 3 in FreePackAnimState, so the entries of one control do not fit the other.
enum class KillPackAnimState { None, Locked, Open, Unlocked, Loading };
enum class FreePackAnimState { None, Locked, Unavailable, Open };
enum class TabAnimState { None, Active, Inactive };
enum class DialogAnimState { None, Show, Hide };
enum class FullscreenDialogBackgroundState { None, Show, Hide };

}  // namespace OrvikGames::Tamsic
