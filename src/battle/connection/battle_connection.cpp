/*
 * Runs a battle as a chain of callbacks on the worker: Connect() opens a channel, Probe() finds
 * the generation, Join() enters the battle, and OnJoined() starts the pings and, once allowed,
 * Receive(). A failure leads either to TryAgain(), which throws the attempt away and connects anew
 * after a pause, or to End(), by way of GiveUp() or Stop(). What belongs to an attempt hangs on
 * attempt_, so resetting that silences its callbacks and timers. The public functions only post to
 * the worker, apart from the cancel flag and the client, which have an atomic and a mutex.
 */
#include "battle_connection.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "engine/tasks/thread_operators.h"
#include "engine/text/errors.h"
#include "engine/text/guid.h"
#include "foundation/files/i_debug_traffic_serialiser.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration connect_limit = 10s, probe_limit = 2s, longest_join_limit = 10s, ping_interval = 5s,
                   retry_pause = 2s;

bool IsTimeOut(const std::exception_ptr& error) {
  return ErrorAs<TimeLimitError>(error).has_value();
}

}  // namespace

// The subscriptions go first, so that shutting down the channel cannot call back into an attempt
// that is being destroyed.
BattleConnection::Attempt::~Attempt() {
  subscriptions.Dispose();
  if (channel) channel->Shutdown();
}

BattleConnection::BattleConnection(const Services& services, FindMatchResponse server_details, bool is_reconnecting)
    : logger_(services.logger),
      traffic_serialiser_(services.traffic_serialiser),
      link_(services.link),
      server_details_(std::move(server_details)),
      is_reconnecting_(is_reconnecting),
      store_(logger_),
      ping_timer_(services.time) {
  // Both subscriptions are in place before the first task is posted, so the worker cannot publish
  // or log anything ahead of them. States with a negative update_index are kept from the link.
  snapshots_ = store_.BattleState().Subscribe([this](const Shared<const BattleState>& state) {
    if (state->update_index >= 0) link_.battle_state.OnNext(state);
  });
  rpc_log_ = ListenToRpcLog([this](LogLevel level, std::string_view text) {
    level == LogLevel::Info ? logger_.Info(text) : logger_.Error(text);
  });
  worker_.Post([this] {
    logger_.Info("BattleService.RunBattle - Starting");
    Connect();
  });
}

// Cancel() queues the stop before the worker is disposed of, while the members that the stop uses
// still exist.
BattleConnection::~BattleConnection() {
  Cancel();
  worker_.Dispose();
}

Shared<const GRPCClient> BattleConnection::Client() const {
  // OnJoined() replaces the pointer on the worker while other threads ask for it. The caller gets
  // a share of its own, so the client outlives a later replacement.
  const std::lock_guard lock(client_mutex_);
  return protocol_buffer_client_;
}

void BattleConnection::BeginReceiving() {
  worker_.Post([this] {
    // Only the first call can start receiving. If no attempt has joined at that moment, the flag
    // alone is set, and OnJoined() starts receiving instead.
    if (!std::exchange(may_receive_, true) && attempt_ && attempt_->has_joined) Receive();
  });
}

void BattleConnection::ApplyDelta(StateChanged batch) {
  // Posting puts the batch in line with the messages from the server, which are handled on the
  // same thread.
  worker_.Post([this, batch = std::move(batch)] { Handle(batch); });
}

void BattleConnection::CancelAttempt() {
  worker_.Post([this] {
    // During the pause between attempts and after the end there is none to drop.
    if (attempt_) DropAttempt();
  });
}

bool BattleConnection::Cancel() {
  // The flag is set at once, but the stop waits for its turn on the worker. If the battle has
  // ended by then, has_ended_ keeps ended_ from yielding twice.
  if (is_cancelled_.exchange(true)) return false;
  worker_.Post([this] {
    if (attempt_) LogCancellation();
    if (!has_ended_) Stop();
  });
  return true;
}

void BattleConnection::Connect() {
  Attempt& attempt = attempt_.emplace();
  link_.is_connecting.OnNext(true);
  // With no channel made yet, this goes straight to the pause, so attempts go on every two seconds
  // until the switch is off.
  if (link_.simulate_disconnect) return DropAttempt();
  if (!link_.allow_grpc || !server_details_.grpc_port) {
    logger_.Error("No supported protocol for battle");
    return End(nullptr);
  }
  const auto security = server_details_.grpc_insecure ? Channel::Security::None : Channel::Security::Tls;
  attempt.channel = std::make_shared<Channel>(server_details_.server, *server_details_.grpc_port, security);
  (attempt.channel->Connect() | TimeLimit(connect_limit, worker_))
      .Subscribe([this] { Probe(); }, [this](const std::exception_ptr& error) { OnUnreachable(error); })
      .AddTo(attempt.subscriptions);
}

void BattleConnection::OnUnreachable(const std::exception_ptr& error) {
  logger_.Info("BattleService.RunBattle - Exception in ConnectAsync.");
  if (!is_reconnecting_) {
    logger_.Exception(error);
    return TryAgain();
  }
  // Somebody who is reconnecting is told at once instead of waiting through further attempts. The
  // new error_instance matters: GiveUp() reports only errors that have one.
  RequestException failure("Failed to reconnect to battle", "battle_reconnect_failed", error);
  failure.error_instance = NewGuid();
  GiveUp(std::make_exception_ptr(failure));
}

void BattleConnection::Probe() {
  const auto on_failure = [this](const std::exception_ptr& error) {
    // Silence is taken for the second generation, but remembered as a guess, so that
    // OnStreamFailed() can forgive an unimplemented call later. A clear refusal as unimplemented
    // means the first generation, and other errors start a new attempt.
    attempt_->is_guessing = IsTimeOut(error);
    if (attempt_->is_guessing) return Join(Generation::Second);
    GRPCClient::IsUnimplemented(error) ? Join(Generation::First) : TryAgain(error);
  };
  (GRPCClient(attempt_->channel, Generation::Second).Ping() | TimeLimit(probe_limit, worker_))
      .Subscribe([this] { Join(Generation::Second); }, on_failure)
      .AddTo(attempt_->subscriptions);
}

void BattleConnection::Join(Generation generation) {
  link_.use_legacy_input = generation == Generation::First;
  attempt_->client = std::make_shared<GRPCClient>(attempt_->channel, generation);
  const auto on_failure = [this](const std::exception_ptr& error) {
    if (!IsTimeOut(error)) return TryAgain(error);
    logger_.Info("BattleService.RunBattle - JoinBattle failed.");
    // The limit belongs to the connection and not to the attempt, so it survives the retry: 2, 4,
    // 8 and then 10 seconds, where doubling would give 16.
    join_limit_ = std::min(join_limit_ * 2, longest_join_limit);
    TryAgain();
  };
  (attempt_->client->JoinBattle(server_details_.join_token) | TimeLimit(join_limit_, worker_))
      .Subscribe([this] { OnJoined(); }, on_failure)
      .AddTo(attempt_->subscriptions);
}

void BattleConnection::OnJoined() {
  logger_.Info("BattleService.RunBattle - JoinBattle succeeded.");
  attempt_->has_joined = true;
  // Every join counts its batches from 0 again.
  delta_index_ = 0;
  {
    const std::lock_guard lock(client_mutex_);
    protocol_buffer_client_ = attempt_->client;
  }
  SchedulePing();
  link_.is_connecting.OnNext(false);
  // After a rejoin the listeners are ready already, so receiving goes on without another
  // BeginReceiving().
  may_receive_ ? Receive() : joined_.Yield({});
}

// Fetches a single message; each one that arrives asks for the next. An empty message ends the
// battle without an error to report.
void BattleConnection::Receive() {
  const auto on_message = [this](const std::optional<BattleMessage>& message) {
    if (!message) {
      logger_.Info("message == null");
      return Stop();
    }
    // Must come before Handle(), which may drop the attempt on a bad delta and leave attempt_
    // empty.
    Receive();
    std::visit([this](const auto& content) { Handle(content); }, *message);
  };
  (attempt_->client->Receive() | ObserveOn(worker_))
      .Subscribe(on_message, [this](const std::exception_ptr& error) { OnStreamFailed(error); })
      .AddTo(attempt_->subscriptions);
}

void BattleConnection::OnStreamFailed(const std::exception_ptr& error) {
  logger_.WarningFormat("Battle aggregate exception: {0}", error);
  logger_.Exception(error);
  // A lost connection is worth another attempt. A RequestException ends the battle, unless it only
  // shows that the generation was guessed wrongly, in which case the next attempt probes again.
  if (ErrorAs<ConnectionLost>(error)) return DropAttempt();
  const bool was_wrong_guess = attempt_->is_guessing && GRPCClient::IsUnimplemented(error);
  ErrorAs<RequestException>(error) && !was_wrong_guess ? GiveUp(error) : TryAgain(error);
}

void BattleConnection::SchedulePing() {
  worker_.After(ping_interval, [this] { Ping(); }).AddTo(attempt_->subscriptions);
}

void BattleConnection::Ping() {
  // Still set from the previous round if that ping has had no answer: one sent 5 seconds after the
  // join and unanswered at 10 seconds costs the attempt.
  if (std::exchange(attempt_->awaits_ping, true)) {
    Log::Info("BattleService.WatchConnection - Disposing TCP client due to unhealthy connection.");
    return DropAttempt();
  }
  // Scheduled before the answer is known, since a server that stays silent would otherwise never
  // be noticed.
  SchedulePing();
  ping_timer_.Restart();
  // Even a refusal shows that the server is there.
  const auto on_answer = [this] {
    attempt_->awaits_ping = false;
    const std::int64_t milliseconds = ping_timer_.Elapsed() / 1ms;
    link_.connection_ping.OnNext(milliseconds);
    Log::InfoFormat("BattleService.WatchConnection - Ping {0}ms", milliseconds);
  };
  (attempt_->client->Ping() | ObserveOn(worker_))
      .Subscribe(on_answer, [on_answer](const std::exception_ptr&) { on_answer(); })
      .AddTo(attempt_->subscriptions);
}

void BattleConnection::Handle(StateChanged batch) try {
  // A negative version stands for the next one in line. A version that does not match is logged
  // and still applied, and counting goes on from it: if 4 is expected and 7 comes, 8 is expected
  // next.
  if (batch.version >= 0 && batch.version != delta_index_) {
    logger_.WarningFormat("Out of order delta, expected {0} got {1}", delta_index_, batch.version);
  }
  const std::int64_t index = batch.version < 0 ? delta_index_ : batch.version;
  store_.ApplyDelta(static_cast<int>(index), std::move(batch.deltas));
  delta_index_ = index + 1;
} catch (const JsonError&) {
  // A delta that does not fit the document calls for a fresh join. Without an attempt, as during
  // the pause, a retry is under way or the battle is over, so logging is enough.
  attempt_ ? TryAgain(std::current_exception()) : LogFailure(std::current_exception());
}

template <class Message>
void BattleConnection::DispatchMessage(const Message& message, Subject<Message>& subject, std::string_view name) {
  // Recorded first, so that the record does not depend on what the subscribers do.
  traffic_serialiser_.Received(message, name);
  subject.OnNext(message);
}

void BattleConnection::Handle(const MoveRequired& message) {
  DispatchMessage(message, link_.move_required, "MoveRequired");
}

void BattleConnection::Handle(const PickCardsRequired& message) {
  DispatchMessage(message, link_.pick_cards_required, "PickCardsRequired");
}

void BattleConnection::Handle(const BattleEnd& message) {
  DispatchMessage(message, link_.battle_end, "BattleEnd");
}

void BattleConnection::LogFailure(const std::exception_ptr& error) {
  logger_.InfoFormat("BattleService.RunBattle - Received error {0}.", error);
}

// Needs an attempt, which the callers make sure of.
void BattleConnection::LogCancellation() {
  const bool was_connecting = attempt_->channel && !attempt_->has_joined;
  logger_.InfoFormat("BattleService.RunBattle - Battle service proto pump is cancelled ({0}).",
                     was_connecting ? "TaskCanceledException" : "OperationCanceledException");
}

void BattleConnection::DropAttempt() {
  LogCancellation();
  TryAgain();
}

// There is no limit to the number of attempts. End() disposes of pause_, which is what stops the
// cycle.
void BattleConnection::TryAgain(const std::exception_ptr& error) {
  if (error) LogFailure(error);
  attempt_.reset();
  pause_ = worker_.After(retry_pause, [this] { Connect(); });
}

// The error must be a RequestException, since it is dereferenced as one. Without an error_instance
// the battle ends just the same, but nothing is reported.
void BattleConnection::GiveUp(const std::exception_ptr& error) {
  LogFailure(error);
  Stop(ErrorAs<RequestException>(error)->error_instance.value_or("").empty() ? nullptr : error);
}

void BattleConnection::Stop(const std::exception_ptr& error_to_report) {
  logger_.InfoFormat(
      "BattleService.RunBattle - Battle service proto pump stopped. cancellationToken.IsCancellationRequested = {0}",
      is_cancelled_ ? "True" : "False");
  End(error_to_report);
}

void BattleConnection::End(const std::exception_ptr& error_to_report) {
  // The listeners of ended_ hear of it last, when the attempt, the pending retry and the store
  // have been dealt with.
  has_ended_ = true;
  attempt_.reset();
  pause_.Dispose();
  store_.Cleanup();
  link_.is_connecting.OnNext(false);
  logger_.Info("PumpWorker is finished running.");
  ended_.Yield(error_to_report);
}

}  // namespace OrvikGames::Tamsic
