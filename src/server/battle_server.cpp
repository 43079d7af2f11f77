#include "server/battle_server.h"

#include <condition_variable>
#include <map>
#include <thread>

#include "engine/log/log.h"
#include "engine/rpc/rpc_server.h"
#include "engine/text/guid.h"
#include "server/battle/batches.h"
#include "server/battle/battle.h"
#include "server/battle/i_match_book.h"

#include "switchboard.h"

namespace OrvikGames::Tamsic {
namespace {

// The clock of a test gives no notice when it moves.
constexpr auto deadline_check_interval = 50ms;

// A battle that somebody has joined since the server was started.
struct Table {
  explicit Table(const BattleRecord& record) : battle(record.setup), team(record.team) {
    for (const BattleMove& move : record.moves) battle.Play(move);
  }

  struct Listener {
    ServerCall stream;
    Generation generation;
    Narrator narrator{generation};
  };

  void EndStream(const RpcStatus& status) {
    if (listener) listener->stream.Finish(status);
    listener.reset();
  }

  Battle battle;
  const int team;
  std::optional<Listener> listener;
};

BattleMove MoveOf(const BattleRequest& request, int team, Instant now) {
  using enum BattleMove::Kind;
  const auto kind = request.kind == BattleRequest::Move        ? Attack
                    : request.kind == BattleRequest::PickCards ? Deploy
                                                               : Concede;
  return {kind, team, request.attack, request.cards, now};
}

}  // namespace

class BattleServer::Machinery {
 public:
  Machinery(IMatchBook& matches, Shared<const ITimeSource> time) : matches_(matches), time_(std::move(time)) {}

  int PortFor(Generation generation, int wanted) {
    const std::lock_guard lock(ports_mutex_);
    if (!ports_.contains(generation)) {
      const auto handler = [this, generation](const ServerCall& call) { Handle(call, generation); };
      try {
        ports_.try_emplace(generation, wanted, handler);
      } catch (const std::runtime_error&) {
        ports_.try_emplace(generation, 0, handler);
      }
    }
    if (!timekeeper_.joinable()) timekeeper_ = std::jthread([this](const std::stop_token& stop) { KeepTime(stop); });
    return ports_.at(generation).Port();
  }

  void EndStreams(const RpcStatus& status) {
    const std::lock_guard lock(mutex_);
    for (auto& [token, table] : tables_) table.EndStream(status);
  }

  Switchboard<BattleFault> faults;

 private:
  void Handle(const ServerCall& call, Generation newest) try {
    const std::optional<BattleRequest> request = DecodeRequest(call.Method(), call.Request());
    if (!request || request->generation > newest) return call.Finish({RpcCode::Unimplemented});

    const auto struck = faults.Strike([&](const BattleFault& fault) { return fault.request == request->kind; });
    if (struck && struck->fault.kind == BattleFault::Unanswered) return;
    if (struck && struck->fault.kind == BattleFault::Refused) return call.Finish(struck->fault.status);
    if (request->kind == BattleRequest::Join) return struck ? call.SendHeaders() : Join(call, *request);

    if (request->kind != BattleRequest::Echo && !struck) Act(*request);
    call.Write(request->kind == BattleRequest::Echo ? call.Request() : "");
    call.Finish();
  } catch (const RpcException& error) {
    call.Finish(error.status);
  } catch (const IllegalMove& error) {
    call.Finish(Error(RpcCode::FailedPrecondition, "illegal_move", error.what()));
  }

  void Join(const ServerCall& stream, const BattleRequest& request) {
    const std::lock_guard lock(mutex_);
    DropAbandoned();
    Table& table = TableOf(request.join_token);
    table.EndStream(Error(RpcCode::Aborted, "battle_joined_elsewhere"));
    stream.SendHeaders();
    table.listener.emplace(Table::Listener{stream, request.generation});
    Tell(request.join_token, table);
  }

  void Act(const BattleRequest& request) {
    const std::lock_guard lock(mutex_);
    const std::string& token = request.join_token;
    Table& table = TableOf(token);
    const Shared<const InputRequired> prompt = table.battle.Now().input_required;
    const BattleMove move = MoveOf(request, table.team, time_->Now());
    if (request.kind == BattleRequest::DestroyToken) {
      // To leave early is to give up.
      if (prompt) Play(token, table, move);
      matches_.Forget(token);
      table.EndStream({});
      tables_.erase(token);
      return;
    }
    const bool names_its_prompt = request.generation == Generation::Second && request.kind != BattleRequest::Concede;
    if (names_its_prompt && prompt && request.prompt_id != prompt->id) throw IllegalMove("That prompt is not open.");
    Play(token, table, move);
  }

  void KeepTime(const std::stop_token& stop) {
    std::condition_variable_any never;
    std::unique_lock lock(mutex_);
    while (!never.wait_for(lock, stop, deadline_check_interval, [&] { return stop.stop_requested(); })) {
      const Instant now = time_->Now();
      for (auto& [token, table] : tables_) {
        const Shared<const InputRequired> prompt = table.battle.Now().input_required;
        if (!prompt || !prompt->deadline || now.UnixSeconds() < *prompt->deadline) continue;
        Log::Guard([&] { Play(token, table, {.kind = BattleMove::Kind::TimeOut, .team = table.team, .at = now}); });
      }
    }
  }

  // The rest is called under the lock.

  Table& TableOf(const std::string& token) {
    if (!tables_.contains(token)) {
      const std::optional<BattleRecord> record = matches_.FindMatch(token);
      if (!record) throw RpcException(Error(RpcCode::NotFound, "battle_not_found"));
      tables_.try_emplace(token, *record);
    }
    return tables_.at(token);
  }

  // Those whose players have gone on to another match.
  void DropAbandoned() {
    for (auto entry = tables_.begin(); entry != tables_.end();) {
      const bool is_abandoned = !matches_.FindMatch(entry->first);
      if (is_abandoned) entry->second.EndStream(Error(RpcCode::NotFound, "battle_not_found"));
      entry = is_abandoned ? tables_.erase(entry) : std::next(entry);
    }
  }

  void Play(const std::string& token, Table& table, const BattleMove& move) {
    table.battle.Play(move);
    matches_.NoteMove(token, move);
    Tell(token, table);
  }

  void Tell(const std::string& token, Table& table) {
    const Shared<const BattleEndState>& end = table.battle.Now().battle_end;
    const auto payload = end ? std::optional(matches_.Settle(token, *end)) : std::nullopt;
    if (!table.listener) return;
    for (const BattleMessage& message : table.listener->narrator.CatchUp(table.battle.History(), payload)) {
      table.listener->stream.Write(Encode(table.listener->generation, message));
    }
  }

  IMatchBook& matches_;
  const Shared<const ITimeSource> time_;
  std::mutex mutex_;
  std::map<std::string, Table> tables_;

  // A lock of their own, since the match book asks for a port while it is being asked itself.
  std::mutex ports_mutex_;
  std::map<Generation, RpcServer> ports_;
  std::jthread timekeeper_;
};

BattleServer::BattleServer(IMatchBook& matches, Shared<const ITimeSource> time)
    : machinery_(std::make_unique<Machinery>(matches, std::move(time))) {}

BattleServer::~BattleServer() = default;

int BattleServer::PortFor(Generation generation, int wanted) {
  return machinery_->PortFor(generation, wanted);
}

Subscription BattleServer::SwitchOn(BattleFault fault) {
  return machinery_->faults.SwitchOn(std::move(fault));
}

void BattleServer::EndStreams(const RpcStatus& status) {
  machinery_->EndStreams(status);
}

RpcStatus BattleServer::Error(RpcCode code, RefusalCode reason, std::string_view detail) {
  return {code,
          std::string(detail.empty() ? reason.text : detail),
          {{error_code_trailer, std::string(reason.text)}, {error_instance_trailer, NewGuid()}}};
}

}  // namespace OrvikGames::Tamsic
