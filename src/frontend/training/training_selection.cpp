/*
 * Joins the cages from the backend, the player's save and a prize just taken into one set of
 * standings, and derives the selected cage and battle from it. The selection itself is just a
 * faction and an optional index. Both are checked against the standings whenever they are read, so
 * they may be set before the cages have arrived.
 */
#include "training_selection.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// Works on a copy of the save and returns it with the prize marked as claimed. The list only
// grows: with 2 entries and battle 4 it becomes 5 long, entries 2 and 3 are false and 4 is true.
// An empty cage id stands for no prize.
TrainingCageSaveData WithPrize(TrainingCageSaveData save, const CagePrize& prize) {
  if (prize.cage_id.empty()) return save;
  std::vector<bool>& claimed = save.cage_results[prize.cage_id].prizes_claimed;
  const auto battle = static_cast<std::size_t>(prize.battle);
  claimed.resize(std::max(claimed.size(), battle + 1));
  claimed[battle] = true;
  return save;
}

}  // namespace

void TrainingSelection::OnInitialise() {
  // The newest profile, not the one that the menu shows: prizes can be claimed while the last one is still celebrated.
  const Observable<TrainingCageSaveData> save =
      repository_->LatestPlayerProfile() | Map(&PlayerProfile::training_cages) | Distinct();
  const auto join = [](const Shared<const TrainingCagesResponse>& cages, const TrainingCageSaveData& results,
                       const CagePrize& taken) {
    return std::make_shared<const CageStandings>(cages, WithPrize(results, taken));
  };
  // Nothing is joined until each source has told a value; until then cages_ keeps its empty
  // standings.
  CombineLatest(repository_->TrainingCages() | Distinct(), save, taken_prize_, join)
      .Subscribe(cages_.AsObserver())
      .AddTo(subscriptions_);
  // If adding the prize changes nothing, the save already contains it and the note of it is no
  // longer needed.
  const auto forget_told_prize = [this](const TrainingCageSaveData& results) {
    if (results == WithPrize(results, taken_prize_.Value())) ReturnPrize();
  };
  save.Subscribe(forget_told_prize).AddTo(subscriptions_);
  // Invalid is filtered out so that it cannot replace the default faction. Through Distinct, a
  // save in which the last faction is the same leaves the player's own choice alone.
  const auto is_known = [](Faction faction) { return faction != Faction::Invalid; };
  (save | Map(&TrainingCageSaveData::last_faction_played) | Distinct() | Filter(is_known))
      .Subscribe([this](Faction faction) { SelectFaction(faction); })
      .AddTo(subscriptions_);
}

// Tells the faction whose cage is really shown, which may differ from faction_ when that one has
// no cage. faction_ is not overwritten, so the choice takes effect once its cage arrives.
Observable<Faction> TrainingSelection::GetSelectedFaction() const {
  const auto with_cage = [](const Shared<const CageStandings>& cages, Faction faction) {
    return cages->SameOrFirst(faction);
  };
  return CombineLatest(cages_, faction_, with_cage) | Distinct();
}

Observable<Shared<const CageStanding>> TrainingSelection::GetSelectedCage() const {
  const auto find = [](const Shared<const CageStandings>& cages, Faction faction) {
    return cages->Of(cages->SameOrFirst(faction));
  };
  return CombineLatest(cages_, faction_, find) | Distinct();
}

Observable<SelectedBattle> TrainingSelection::GetSelectedBattle() const {
  const auto find = [](const Shared<const CageStanding>& cage, const std::optional<int>& index) {
    if (!cage) return SelectedBattle();
    // Without a choice the cage's next battle is taken. The index is not kept for each cage, so it
    // is cut to the present one: 7 in a cage of 5 battles becomes 4. The inner max keeps the upper
    // bound at 0 for a cage without battles, as clamp needs a range that is not reversed.
    return SelectedBattle{cage, std::clamp(index.value_or(cage->NextBattle()), 0, std::max(cage->NumBattles() - 1, 0))};
  };
  return CombineLatest(GetSelectedCage(), battle_, find);
}

void TrainingSelection::SelectFactionBeside(Faction faction, bool is_next) {
  SelectFaction(cages_.Value()->Beside(faction, is_next));
}

void TrainingSelection::LeaveBattle(const CageStanding& cage, int index) {
  const std::optional<SelectedBattle> present = PresentValue(GetSelectedBattle());
  // Compared by id, since the standings are built anew with each change and the caller may hold an
  // older one.
  const bool is_there = present && present->cage && present->cage->id == cage.id && present->index == index;
  // In a cage of 5 battles, leaving 2 leads to 3, while leaving the last one, 4, stays at 4.
  if (is_there) SelectBattle(std::min(index + 1, cage.NumBattles() - 1));
}

}  // namespace OrvikGames::Tamsic
