#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct RewardModel;

// Where the player stands against the band of a prize: above it, below it or without a place, or in it.
enum class PrizeItemState { Unlocked, Locked, Current };

// A prize of a leaderboard, and who gets it.
struct PrizeItemModel {
  PrizeItemState state = PrizeItemState::Locked;
  int percentage_min = 0, percentage_max = 0;
  // Counted from 1; 0 is an open end.
  int position_min = 0, position_max = 0;
  Observable<Shared<RewardModel>> reward;
  bool is_new_card = false;
};

}  // namespace OrvikGames::Tamsic
