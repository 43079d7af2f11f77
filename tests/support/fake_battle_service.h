#pragma once

#include "battle/connection/i_battle_service.h"
#include "battle/connection/state/delta.h"
#include "battle/connection/state/legacy_messages.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// A battle service that never connects.
struct FakeBattleService final : IBattleService {
  Observable<Shared<Tamsic::BattleStartOptions>> BattleStartOptions() const override { return options; }
  Observable<int> LatestBattleIndex() const override { return index; }
  void SetLatestBattleIndex(int latest) override { index.OnNext(latest); }

  int PlayerTeamIndex() const override { return 0; }
  int EnemyTeamIndex() const override { return 1; }
  Observable<Shared<const Tamsic::BattleState>> BattleState() const override { return {}; }
  Observable<Tamsic::MoveRequired> MoveRequired() const override { return {}; }
  Observable<Tamsic::PickCardsRequired> PickCardsRequired() const override { return {}; }
  Observable<Tamsic::BattleEnd> BattleEnd() const override { return {}; }
  Observable<bool> IsConnecting() const override { return {}; }
  Observable<Unit> JoinCompleted() const override { return {}; }
  Observable<std::int64_t> ConnectionPing() const override { return {}; }
  bool UseLegacyInput() const override { return false; }
  Observable<Unit> JoinBattle(const FindMatchResponse&, bool) override { return {}; }
  void Disconnect() override {}
  void ApplyDelta(int, std::vector<Delta>) override {}
  void PerformAttack(std::optional<std::string>, AttackType, ErrorCallback) override {}
  void PickCards(std::optional<std::string>, std::vector<int>, ErrorCallback) override {}
  void ConcedeGame(ErrorCallback) override {}
  void BattleCompleted() override {}
  void SignalJoinCompletion() override {}
  void Dispose() override {}

  BehaviourSubject<Shared<Tamsic::BattleStartOptions>> options{nullptr};
  BehaviourSubject<int> index{0};
};

}  // namespace OrvikGames::Tamsic
