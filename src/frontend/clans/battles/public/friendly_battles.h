#pragma once

#include <string>

#include "api/records/matchmaking.h"
#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/contracts/i_friendly_battles.h"

namespace OrvikGames::Tamsic {

class EventRules;
class GameStateRepository;
class IBattleService;
class IClanChatService;
class IDeckEditService;
class IDeckService;
class IDialogService;
class IErrorService;
class IGameStateService;
class ILoadingCounter;
class IRoutineRunner;
class ISceneLoader;
class ITamsicApi;
struct BattleRequestModel;

// Battles between two members of a clan. One invites all others by the chat, and waits; whoever accepts first fights
// against him.
class FriendlyBattles final : public IFriendlyBattles, public IDisposable, public HasNeeds {
 public:
  // Invites the clan. Until somebody has accepted, the player can only wait or cancel.
  void Request();
  Observable<bool> IsRequesting() const { return is_requesting_; }
  Observable<Unit> Join(const std::string& war_id) override;

  Observable<bool> HasDeck() const override;
  void EditDeck() const;
  // What is special about these battles, if anything.
  Observable<bool> HasModifiers() const;
  void ShowModifiers() const;

  // The invitation that the player waits for.
  Observable<Shared<BattleRequestModel>> CreateBattleRequestModel();

  void Dispose() override;

 private:
  void OnInitialise() override;
  void Cancel();
  // The battle that the backend finds for the deck as the player has left it. Until then he can begin nothing else.
  Observable<FindMatchResponse> Find(const std::function<Observable<FindMatchResponse>()>& search);
  void Start(const FindMatchResponse& match);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDeckService> decks_{this};
  Need<IDeckEditService> deck_edit_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IGameStateService> game_state_{this};
  Need<IBattleService> battle_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<EventRules> rules_{this};
  Need<IClanChatService> chat_{this};  // after the others, since it asks for the deck as soon as it is made

  Property<bool> is_requesting_;
  SubscriptionSlot request_;
  Subscription cancellation_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
