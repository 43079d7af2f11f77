#include "training_selection.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void TrainingSelection::OnInitialise() {
  const Observable<TrainingCageSaveData> save =
      repository_->PlayerProfile() | Map(&PlayerProfile::training_cages) | Distinct();
  const auto join = [](const Shared<const TrainingCagesResponse>& cages, const TrainingCageSaveData& results) {
    return std::make_shared<const CageStandings>(cages, results);
  };
  CombineLatest(repository_->TrainingCages() | Distinct(), save, join)
      .Subscribe(cages_.AsObserver())
      .AddTo(subscriptions_);
  const auto is_known = [](Faction faction) { return faction != Faction::Invalid; };
  (save | Map(&TrainingCageSaveData::last_faction_played) | Distinct() | Filter(is_known))
      .Subscribe([this](Faction faction) { SelectFaction(faction); })
      .AddTo(subscriptions_);
}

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
    return SelectedBattle{cage, std::clamp(index.value_or(cage->NextBattle()), 0, std::max(cage->NumBattles() - 1, 0))};
  };
  return CombineLatest(GetSelectedCage(), battle_, find);
}

void TrainingSelection::SelectFactionBeside(Faction faction, bool is_next) {
  SelectFaction(cages_.Value()->Beside(faction, is_next));
}

void TrainingSelection::LeaveBattle(const CageStanding& cage, int index) {
  const std::optional<SelectedBattle> present = PresentValue(GetSelectedBattle());
  const bool is_there = present && present->cage && present->cage->id == cage.id && present->index == index;
  if (is_there) SelectBattle(std::min(index + 1, cage.NumBattles() - 1));
}

}  // namespace OrvikGames::Tamsic
