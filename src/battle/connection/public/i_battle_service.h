#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "battle/connection/state/attack_type.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct BattleEnd;
struct BattleStartOptions;
struct BattleState;
struct Delta;
struct FindMatchResponse;
struct MoveRequired;
struct PickCardsRequired;

// The server of a battle is older than any that the client can talk to.
struct NotImplementedError : std::logic_error {
  NotImplementedError() : std::logic_error("") {}
};

// The connection to the server of a battle. It is called on the main thread.
//
// What is lost is joined again every two seconds, and no state is heard twice. When the server ends the battle or
// refuses it, or after Disconnect(), the game goes to the main menu. Disposing leaves the battle at once and goes
// nowhere; the service can then be used again.
class IBattleService : public IDisposable {
 public:
  // Called on the main thread if a move has not reached the server or was refused, unless the battle has been left.
  using ErrorCallback = std::function<void()>;

  // Those of the battle that is on the screen, otherwise none: now, then at each change.
  virtual Observable<Shared<Tamsic::BattleStartOptions>> BattleStartOptions() const = 0;
  virtual int PlayerTeamIndex() const = 0;
  virtual int EnemyTeamIndex() const = 0;

  // These are heard on the battle's own thread. Prompts and the end come by themselves only with legacy input;
  // otherwise they lie in the state.
  virtual Observable<Shared<const Tamsic::BattleState>> BattleState() const = 0;
  virtual Observable<Tamsic::MoveRequired> MoveRequired() const = 0;
  virtual Observable<Tamsic::PickCardsRequired> PickCardsRequired() const = 0;
  virtual Observable<Tamsic::BattleEnd> BattleEnd() const = 0;
  // Now, then at each attempt and its end.
  virtual Observable<bool> IsConnecting() const = 0;

  // Once for each battle, on the main thread. Whoever subscribes to the streams above when hearing this misses nothing.
  virtual Observable<Unit> JoinCompleted() const = 0;
  // The milliseconds that the last ping took: now, then for each, on the main thread.
  virtual Observable<std::int64_t> ConnectionPing() const = 0;
  // Of the latest state that has been shown: now, then at each change.
  virtual Observable<int> LatestBattleIndex() const = 0;
  // Whether the server speaks only the first generation of the protocol.
  virtual bool UseLegacyInput() const = 0;

  // Leaves any other battle and begins at once. Yields after JoinCompleted, and stays silent if it never comes to that.
  // A player who comes back to a battle is told when its server cannot be reached; any other waits for it.
  virtual Observable<Unit> JoinBattle(const FindMatchResponse& find_match_response, bool is_reconnecting) = 0;
  // Also leads to the menu if there is no battle to leave.
  virtual void Disconnect() = 0;
  // As if the server had sent it.
  virtual void ApplyDelta(int version, std::vector<Delta> deltas) = 0;

  // The id is that of the prompt; legacy prompts have none.
  virtual void PerformAttack(std::optional<std::string> id, AttackType attack_type, ErrorCallback error_callback) = 0;
  // A card index for each slot.
  virtual void PickCards(std::optional<std::string> id, std::vector<int> pick_result, ErrorCallback error_callback) = 0;
  virtual void ConcedeGame(ErrorCallback error_callback) = 0;
  // The end has been shown, so the server may forget the battle.
  virtual void BattleCompleted() = 0;

  virtual void SignalJoinCompletion() = 0;
  virtual void SetLatestBattleIndex(int index) = 0;
};

}  // namespace OrvikGames::Tamsic
