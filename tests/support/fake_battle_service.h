/*
 * Stands between battle code and a test, with traffic in two directions. What would come from the
 * server is pushed by the test into the public subjects, which the overridden getters hand out.
 * What would go to the server is turned into a line of text by Note, and TakeSent gives those
 * lines in order and empties the list. The error callback of the latest line is kept apart, so
 * that LoseLast can play a failed send.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "battle/connection/i_battle_service.h"
#include "battle/connection/state/delta.h"
#include "battle/connection/state/legacy_messages.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// A battle service without a server: the test says what comes from there, and reads what would go there.
struct FakeBattleService final : IBattleService {
  // The type carries its namespace because the method of the same name hides it inside the struct.
  // The same holds for the other getters written this way.
  Observable<Shared<Tamsic::BattleStartOptions>> BattleStartOptions() const override { return options; }
  Observable<int> LatestBattleIndex() const override { return index; }
  // The code under test and the test write to the same subject, so an index set here reaches
  // whoever watches LatestBattleIndex.
  void SetLatestBattleIndex(int latest) override { index.OnNext(latest); }

  int PlayerTeamIndex() const override { return 0; }
  int EnemyTeamIndex() const override { return 1; }
  Observable<Shared<const Tamsic::BattleState>> BattleState() const override { return states; }
  Observable<Tamsic::MoveRequired> MoveRequired() const override { return move_required; }
  Observable<Tamsic::PickCardsRequired> PickCardsRequired() const override { return pick_cards_required; }
  Observable<Tamsic::BattleEnd> BattleEnd() const override { return battle_end; }
  Observable<bool> IsConnecting() const override { return is_connecting; }
  Observable<Unit> JoinCompleted() const override { return join_completed; }
  Observable<std::int64_t> ConnectionPing() const override { return {}; }
  bool UseLegacyInput() const override { return is_legacy; }
  Observable<Unit> JoinBattle(const FindMatchResponse&, bool) override {
    Note("join", nullptr);
    return join;
  }
  void Disconnect() override { Note("disconnect", nullptr); }
  void ApplyDelta(int, std::vector<Delta>) override {}
  void PerformAttack(std::optional<std::string> id, AttackType attack_type, ErrorCallback error_callback) override {
    // An attack without an id is noted with a dash, as "-: " and then the name of the attack type,
    // so a test can tell it from one with an id.
    Note(Format("{0}: {1}", id.value_or("-"), NameOf(attack_type)), std::move(error_callback));
  }
  void PickCards(std::optional<std::string> id, std::vector<int> pick_result, ErrorCallback error_callback) override {
    Note(Format("{0}: {1}", id.value_or("-"), ToJsonText(pick_result)), std::move(error_callback));
  }
  void ConcedeGame(ErrorCallback error_callback) override { Note("concede", std::move(error_callback)); }
  void BattleCompleted() override { Note("completed", nullptr); }
  // This goes straight to the watchers of JoinCompleted and leaves no line among the sent
  // messages.
  void SignalJoinCompletion() override { join_completed.OnNext({}); }
  void Dispose() override {}

  // Among what was sent.
  void Note(std::string message, ErrorCallback on_lost = nullptr) {
    sent_.push_back(std::move(message));
    // Each note replaces the callback, also with null. LoseLast therefore needs an attack, a pick
    // or a concession as the latest note: after a join, a disconnect or a completed battle there
    // is nothing to call. TakeSent leaves the callback in place, so the lines may be read first.
    on_lost_ = std::move(on_lost);
  }
  // All that was sent since the last call.
  std::vector<std::string> TakeSent() { return std::exchange(sent_, {}); }
  // The last message has not arrived.
  void LoseLast() { on_lost_(); }

  BehaviourSubject<Shared<Tamsic::BattleStartOptions>> options{nullptr};
  BehaviourSubject<int> index{0};
  ReliableSubject<Shared<const Tamsic::BattleState>> states;
  Subject<Tamsic::MoveRequired> move_required;
  Subject<Tamsic::PickCardsRequired> pick_cards_required;
  Subject<Tamsic::BattleEnd> battle_end;
  BehaviourSubject<bool> is_connecting{false};
  Subject<Unit> join_completed;
  // A join stays pending by default. A test that wants it to succeed or fail puts another
  // observable here before JoinBattle is called.
  Observable<Unit> join = Never<Unit>();
  bool is_legacy = false;

 private:
  std::vector<std::string> sent_;
  ErrorCallback on_lost_;
};

}  // namespace OrvikGames::Tamsic
