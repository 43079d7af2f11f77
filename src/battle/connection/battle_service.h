/*
 * Offers a battle to the rest of the game as observables and commands, and supplies a
 * configuration layer for the menu. The streams live in link_, which outlasts the single
 * connections, so a subscriber stays subscribed from one battle to the next. Commands go to
 * connection_, which exists from JoinBattle() until the cleanup. What must not outlive a battle is
 * kept in battle_subscriptions_.
 */
#pragma once

#include <memory>

#include "battle/connection/i_battle_service.h"
#include "engine/container/need.h"
#include "foundation/config/i_config_provider.h"

#include "battle_connection.h"

namespace OrvikGames::Tamsic {

class Clock;
class DevGui;
class GameStateRepository;
class IDevice;
class IErrorService;
class IGameConfig;
class IGameStateService;
class Input;

// The main thread's side of a battle: it owns the connection of the present one, and nothing of an earlier one can
// reach it.
class BattleService final : public IBattleService, public IConfigProvider, public HasNeeds {
 public:
  Observable<Shared<Tamsic::BattleStartOptions>> BattleStartOptions() const override;
  // Both indices are 0 until the first supported join, and keep their values after a battle.
  int PlayerTeamIndex() const override { return player_team_index_; }
  int EnemyTeamIndex() const override { return enemy_team_index_; }
  // This stream and the next four are handed out as they are, without the change to the main
  // thread that ConnectionPing() makes. The worker publishes to them, so subscribers must be ready
  // for that.
  Observable<Shared<const Tamsic::BattleState>> BattleState() const override { return link_.battle_state; }
  Observable<Tamsic::MoveRequired> MoveRequired() const override { return link_.move_required; }
  Observable<Tamsic::PickCardsRequired> PickCardsRequired() const override { return link_.pick_cards_required; }
  Observable<Tamsic::BattleEnd> BattleEnd() const override { return link_.battle_end; }
  Observable<bool> IsConnecting() const override { return link_.is_connecting; }
  Observable<Unit> JoinCompleted() const override { return join_completed_; }
  Observable<std::int64_t> ConnectionPing() const override;
  Observable<int> LatestBattleIndex() const override { return latest_battle_index_; }
  // Set by the worker at each join, before the server has accepted it, and read here through an
  // atomic.
  bool UseLegacyInput() const override { return link_.use_legacy_input; }

  // Fails with NotImplementedError if the server's version is too old or cannot be read.
  Observable<Unit> JoinBattle(const FindMatchResponse& find_match_response, bool is_reconnecting) override;
  void Disconnect() override;
  // A negative version means the next one in line. Without a connection the deltas are dropped.
  void ApplyDelta(int version, std::vector<Delta> deltas) override;
  void PerformAttack(std::optional<std::string> id, AttackType attack_type, ErrorCallback error_callback) override;
  void PickCards(std::optional<std::string> id, std::vector<int> pick_result, ErrorCallback error_callback) override;
  void ConcedeGame(ErrorCallback error_callback) override;
  void BattleCompleted() override;
  // Every joined battle comes through here, and others may call it to announce a join without a
  // connection.
  void SignalJoinCompletion() override { join_completed_.OnNext({}); }
  void SetLatestBattleIndex(int index) override { latest_battle_index_.OnNext(index); }
  // Leaves without starting the frontend, unlike Disconnect().
  void Dispose() override { Leave(); }

  int ConfigurationWeight() const override { return 50; }
  Observable<Shared<const Json>> Configuration() override;

  // While it is on, every attempt fails at once.
  bool SimulateDisconnect() const { return link_.simulate_disconnect; }
  // Switching it off does not connect at once; the next retry gets through.
  void SetSimulateDisconnect(bool is_on);
  static void CheatUI(IBattleService& battle_service, DevGui& gui);

 private:
  // None before the first join; that is logged, and the callback is called.
  Shared<const GRPCClient> ClientOr(const ErrorCallback& error_callback) const;
  // Calls back on the main thread, and only on failure.
  void Send(const Observable<Unit>& request, const ErrorCallback& error_callback);
  // The scale of the clock, sent along with each move, pick and concession.
  float GameSpeed() const;
  void OnEnded(const std::exception_ptr& error);
  void WatchDebugKey();
  // Cleanup() and a reset of the latest battle index.
  void Leave();
  void Cleanup();

  Need<IGameLogger> logger_{this};
  Need<IDebugTrafficSerialiser> traffic_serialiser_{this};
  Need<IGameStateService> game_state_{this};
  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<GameStateRepository> repository_{this};
  Need<const Clock> clock_{this};
  Need<const Input> input_{this};
  Need<const IDevice> device_{this};

  int player_team_index_ = 0, enemy_team_index_ = 0;
  Subject<Unit> join_completed_;
  // New subscribers get the current index at once, unlike those of join_completed_, who hear only
  // of later joins.
  BehaviourSubject<int> latest_battle_index_{0};
  // Declared before connection_, which holds a reference to it and therefore has to be destroyed
  // first.
  BattleLink link_;
  std::unique_ptr<BattleConnection> connection_;
  // All that waits for the present connection.
  Subscriptions battle_subscriptions_;
};

}  // namespace OrvikGames::Tamsic
