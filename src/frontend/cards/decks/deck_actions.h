#pragma once

#include <exception>
#include <string>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class DeckStates;
class GameStateRepository;
class IBattleService;
class IDeckService;
class IDialogService;
class IErrorService;
class IGameStateService;
class IRoutineRunner;
class ISceneLoader;
class ITamsicApi;
struct DeckPurpose;
struct FindMatchResponse;

// What the buttons of both deck screens do.
class DeckActions final : public IDisposable, public HasNeeds {
 public:
  // Saves the deck, looks for a battle behind the loading screen, and leads into it. While it looks for one, another
  // press does nothing.
  void Deploy(const DeckPurpose& purpose);
  bool IsDeploying() const { return !search_.IsDisposed(); }

  // The player goes on meanwhile, and hears of it only if it fails.
  void Save(const std::string& deck_id);

  void Dispose() override;

 private:
  Observable<Unit> SaveFor(const DeckPurpose& purpose);
  Observable<FindMatchResponse> FindBattle(const DeckPurpose& purpose);
  Observable<FindMatchResponse> AskForBattle(const DeckPurpose& purpose, int rank);
  Observable<FindMatchResponse> FindOpponent(const DeckPurpose& purpose, int rank);
  void OfferToSearchAgain(const DeckPurpose& purpose, const std::exception_ptr& error);
  void StartBattle(const DeckPurpose& purpose, const FindMatchResponse& match);
  void Cancel(const DeckPurpose& purpose, Instant began);
  void HideLoadingScreen();

  Need<IDeckService> decks_{this};
  Need<DeckStates> states_{this};
  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameStateService> game_state_{this};
  Need<IBattleService> battle_{this};
  Need<IErrorService> errors_{this};
  Need<Clock> clock_{this};

  Subscription search_;
  SubscriptionSlot save_;
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
