#pragma once

#include <optional>
#include <string>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"

#include "cage_standings.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;

// What the screens of the cages are about.
struct SelectedBattle {
  Shared<const CageStanding> cage;  // null while there is none
  int index = 0;                    // 0 in a cage without battles
};

// What the player has selected among the cages. It outlives the screens, so that he finds them as he has left them.
class TrainingSelection final : public IDisposable, public HasNeeds {
 public:
  // These tell the present value, then each new one.
  Observable<Shared<const CageStandings>> GetCages() const { return cages_; }
  Observable<Faction> GetSelectedFaction() const;
  Observable<Shared<const CageStanding>> GetSelectedCage() const;
  Observable<SelectedBattle> GetSelectedBattle() const;

  void SelectFaction(Faction faction) { faction_.Set(faction); }
  void SelectFactionBeside(Faction faction, bool is_next);
  void SelectBattle(int index) { battle_.OnNext(index); }
  // Goes on from a battle whose prize was taken, unless the player has done so already.
  void LeaveBattle(const CageStanding& cage, int index);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;

  Need<GameStateRepository> repository_{this};

  BehaviourSubject<Shared<const CageStandings>> cages_{std::make_shared<const CageStandings>()};
  Property<Faction> faction_{Faction::Vigilar};
  // None until the player has been among the battles: he then goes on in the cage where he has fought last.
  BehaviourSubject<std::optional<int>> battle_{std::nullopt};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
