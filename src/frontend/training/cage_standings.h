#pragma once

#include <string>
#include <vector>

#include "api/records/player_profile.h"
#include "api/records/training_cages.h"

namespace OrvikGames::Tamsic {

// A cage, and how far the player has come in it. The backend may know fewer battles than there are, or more.
struct CageStanding {
  bool IsWon(int battle) const;
  bool IsPrizeClaimed(int battle) const;
  bool IsPrizePending(int battle) const { return IsWon(battle) && !IsPrizeClaimed(battle); }
  // Each victory opens the next battle.
  bool IsAvailable(int battle) const { return battle == 0 || IsWon(battle - 1); }

  int NumBattles() const;
  int NumWon() const;
  int NumPendingPrizes() const;
  bool IsCompleted() const;
  // Where the player goes on: the first battle that is not done with, or else the first of all.
  int NextBattle() const;

  std::string id;
  Shared<const TrainingCage> cage;
  TrainingCageResult result;
};

// All cages at one moment.
class CageStandings {
 public:
  CageStandings() = default;
  CageStandings(const Shared<const TrainingCagesResponse>& cages, const TrainingCageSaveData& save);

  const std::vector<Shared<const CageStanding>>& All() const { return all_; }
  // Null if the faction has no cage.
  Shared<const CageStanding> Of(Faction faction) const;

  // These pass over factions without a cage, in the order in which the screens show them. Invalid if there is no cage
  // at all.
  Faction SameOrFirst(Faction faction) const;
  Faction Beside(Faction faction, bool is_next) const;

 private:
  std::vector<Shared<const CageStanding>> all_;
};

}  // namespace OrvikGames::Tamsic
