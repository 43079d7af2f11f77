#pragma once

#include <atomic>
#include <mutex>

#include "api/records/matchmaking.h"
#include "engine/reactive/subject.h"
#include "engine/tasks/workers.h"
#include "engine/time/stopwatch.h"

#include "battle_state_store.h"
#include "grpc_client.h"

namespace OrvikGames::Tamsic {

class IDebugTrafficSerialiser;

// What lasts from one battle to the next. Both the main thread and that of the battle use it.
struct BattleLink {
  Subject<Shared<const BattleState>> battle_state;
  Subject<MoveRequired> move_required;
  Subject<PickCardsRequired> pick_cards_required;
  Subject<BattleEnd> battle_end;
  BehaviourSubject<bool> is_connecting{false};
  BehaviourSubject<std::int64_t> connection_ping{0};
  std::atomic<bool> use_legacy_input = false;
  // For developers.
  std::atomic<bool> allow_grpc = true, simulate_disconnect = false;
};

// One battle, from the first attempt to reach its server to its end. Each attempt connects, finds out the generation,
// joins, and then receives and pings until something goes wrong.
//
// All of that happens on a thread of its own, where it also publishes. The public functions hand over to that thread.
class BattleConnection final {
 public:
  struct Services {
    IGameLogger& logger;
    IDebugTrafficSerialiser& traffic_serialiser;
    const ITimeSource& time;
    BattleLink& link;
  };

  BattleConnection(const Services& services, FindMatchResponse server_details, bool is_reconnecting);
  // Ends it, and returns when its thread has gone.
  ~BattleConnection();

  // The first join. Nothing is received before BeginReceiving(), so that whoever waits for this can get ready.
  Observable<Unit> Joined() const { return joined_; }
  // With the error that the player is to be told of, if any.
  Observable<std::exception_ptr> Ended() const { return ended_; }
  // That of the latest join; none before the first.
  Shared<const GRPCClient> Client() const;

  void BeginReceiving();
  void ApplyDelta(StateChanged batch);
  // The next one follows.
  void CancelAttempt();
  // Returns whether it had not been cancelled before.
  bool Cancel();

 private:
  // What ends with an attempt.
  struct Attempt {
    ~Attempt();

    Shared<Channel> channel;
    Shared<GRPCClient> client;
    // At the generation, since the server has not answered the probe.
    bool is_guessing = false;
    bool has_joined = false, awaits_ping = false;
    Subscriptions subscriptions;
  };

  void Connect();
  void OnUnreachable(const std::exception_ptr& error);
  void Probe();
  void Join(Generation generation);
  void OnJoined();
  void Receive();
  void OnStreamFailed(const std::exception_ptr& error);
  void SchedulePing();
  void Ping();

  void Handle(StateChanged batch);
  template <class Message>
  void DispatchMessage(const Message& message, Subject<Message>& subject, std::string_view name);
  void Handle(const MoveRequired& message);
  void Handle(const PickCardsRequired& message);
  void Handle(const BattleEnd& message);

  void LogFailure(const std::exception_ptr& error);
  void LogCancellation();
  void DropAttempt();
  void TryAgain(const std::exception_ptr& error = nullptr);
  void GiveUp(const std::exception_ptr& error);
  void Stop(const std::exception_ptr& error_to_report = nullptr);
  void End(const std::exception_ptr& error_to_report);

  IGameLogger& logger_;
  IDebugTrafficSerialiser& traffic_serialiser_;
  BattleLink& link_;
  const FindMatchResponse server_details_;
  const bool is_reconnecting_;

  LastValueSubject<Unit> joined_;
  LastValueSubject<std::exception_ptr> ended_;
  std::atomic<bool> is_cancelled_ = false;
  mutable std::mutex client_mutex_;
  Shared<const GRPCClient> protocol_buffer_client_;

  // The worker's alone.
  BattleStateStore store_;
  std::optional<Attempt> attempt_;
  // Grows with each attempt that it has cut short: a connection may be too slow for the first ones.
  Duration join_limit_ = 2s;
  std::int64_t delta_index_ = 0;
  bool may_receive_ = false, has_ended_ = false;
  Stopwatch ping_timer_;
  Subscription snapshots_, rpc_log_, pause_;

  WorkerThread worker_{Workers::AtEnd::Finish};
};

}  // namespace OrvikGames::Tamsic
