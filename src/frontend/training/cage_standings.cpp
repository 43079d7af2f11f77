/*
 * Joins the cages with the player's saved results and answers what is won, claimed, open or next.
 * The flag lists in a result may differ in length from the battles, so reading them goes through
 * IsSet(). CageStandings keeps one standing per cage and steps from faction to faction in a fixed
 * order.
 */
#include "cage_standings.h"

#include <algorithm>
#include <iterator>

namespace OrvikGames::Tamsic {
namespace {

// The order in which Beside() steps. A faction missing here is never reached as a neighbour.
constexpr Faction faction_order[] = {Faction::Vigilar, Faction::Sylith, Faction::Kessai, Faction::Aurelan,
                                     Faction::Grukk,   Faction::Hivrel, Faction::Vharn,  Faction::Ossuan};
constexpr int num_factions = static_cast<int>(std::size(faction_order));

// An index outside the list counts as not set: with two flags, battle 2 is neither won nor
// claimed.
bool IsSet(const std::vector<bool>& flags, int index) {
  return index >= 0 && index < std::ssize(flags) && flags[static_cast<std::size_t>(index)];
}

int CountBattles(const CageStanding& cage, bool (CageStanding::*is_so)(int battle) const) {
  int count = 0;
  for (int i = 0; i < cage.NumBattles(); ++i) count += (cage.*is_so)(i);
  return count;
}

}  // namespace

bool CageStanding::IsWon(int battle) const {
  return IsSet(result.battles_won, battle);
}

bool CageStanding::IsPrizeClaimed(int battle) const {
  return IsSet(result.prizes_claimed, battle);
}

int CageStanding::NumBattles() const {
  return static_cast<int>(cage->battles.size());
}

int CageStanding::NumWon() const {
  return CountBattles(*this, &CageStanding::IsWon);
}

int CageStanding::NumPendingPrizes() const {
  return CountBattles(*this, &CageStanding::IsPrizePending);
}

bool CageStanding::IsCompleted() const {
  // An empty list has no false in it either, so it needs its own check to count as not completed.
  return !result.battles_won.empty() && std::ranges::count(result.battles_won, false) == 0;
}

int CageStanding::NextBattle() const {
  // Looks through the longer of the two lists. With wins {true, true} and claims {true, false} the
  // answer is 1, since that prize is still open. If 3 battles have 5 flags and the first open one
  // is 4, the answer is held at the last battle, 2.
  const int count = std::max(NumBattles(), static_cast<int>(result.battles_won.size()));
  for (int i = 0; i < count; ++i) {
    if (!IsWon(i) || !IsPrizeClaimed(i)) return std::min(i, NumBattles() - 1);
  }
  return 0;
}

CageStandings::CageStandings(const Shared<const TrainingCagesResponse>& cages, const TrainingCageSaveData& save) {
  for (const auto& [id, cage] : cages->training_cages) {
    const TrainingCageResult* const result = save.cage_results.Find(id);
    // The pointer to the cage shares ownership of the whole response, so a standing may outlive
    // the caller's copy of it. A cage without a saved result gets an empty one, with nothing won.
    all_.push_back(std::make_shared<const CageStanding>(
        CageStanding{id, Shared<const TrainingCage>(cages, &cage), result ? *result : TrainingCageResult()}));
  }
}

Shared<const CageStanding> CageStandings::Of(Faction faction) const {
  const auto found = std::ranges::find(all_, faction, [](const auto& standing) { return standing->cage->faction; });
  return found == all_.end() ? nullptr : *found;
}

Faction CageStandings::SameOrFirst(Faction faction) const {
  // Invalid is not in the order, so the step forward starts from -1 and finds the first faction
  // with a cage.
  return Of(faction) ? faction : Beside(Faction::Invalid, /*is_next=*/true);
}

Faction CageStandings::Beside(Faction faction, bool is_next) const {
  const auto place = std::ranges::find(faction_order, faction);
  int index = place == std::end(faction_order) ? -1 : static_cast<int>(place - faction_order);
  // Takes at most one full round. From the last place, 7, a step on gives 8 and wraps to 0; from 0
  // a step back wraps to 7. The eighth step comes back to the start, so a faction with the only
  // cage is its own neighbour.
  for (int steps = 0; steps < num_factions; ++steps) {
    index = is_next ? index + 1 : index - 1;
    if (index < 0) index = num_factions - 1;
    if (index >= num_factions) index = 0;
    if (Of(faction_order[index])) return faction_order[index];
  }
  return Of(faction) ? faction : Faction::Invalid;
}

}  // namespace OrvikGames::Tamsic
