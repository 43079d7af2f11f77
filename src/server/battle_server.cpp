/*
 * Answers battle requests over RPC and keeps the joined battles in memory. A join token leads to a
 * seat, and two players who fight each other share one table. A move, whether it comes from a
 * request, a timeout or the server itself, is applied to the battle, noted in the match book and
 * then told to the open streams. If noting or telling fails, the table is lost and the next
 * request for it builds a new one from the record. One mutex guards seats and tables against the
 * request handlers and the timekeeper thread.
 */
#include "server/battle_server.h"

#include <condition_variable>
#include <functional>
#include <map>
#include <thread>

#include "engine/log/log.h"
#include "engine/random/random.h"
#include "engine/rpc/rpc_server.h"
#include "engine/text/guid.h"
#include "server/battle/batches.h"
#include "server/battle/battle.h"
#include "server/battle/i_match_book.h"

#include "switchboard.h"

namespace OrvikGames::Tamsic {
namespace {

// The clock of a test gives no notice when it moves.
constexpr auto clock_check_interval = 50ms;
// From a join until the player sees the table.
constexpr Duration time_to_arrive = 1500ms;
// How long the server thinks about a move of its own, in milliseconds.
constexpr int shortest_thought = 900, longest_thought = 2000;
constexpr int longest_ping_milliseconds = 1000;

// A battle that somebody has joined since the server was started.
struct Table {
  explicit Table(const BattleRecord& record) : sides(record.setup.sides), battle(record.setup, record.moves) {}

  // A copy, since the record is gone once the table is set. MoveDue() looks here to see whether
  // the server answers for a team.
  const std::vector<BattleSide> sides;
  Battle battle;
  // On the steady clock, since a player may set the other.
  Duration server_moves_at = {};
  // Whether the battle has gone further here than could be kept. Whoever joins next sits at a new table.
  bool is_lost = false;
};

// Of one player. Two who fight each other sit at the same table.
struct Seat {
  // Each join makes a new narrator, which is then handed the whole history of the battle.
  struct Listener {
    ServerCall stream;
    Generation generation;
    Narrator narrator;
  };

  // Does nothing without a listener. The reset keeps a later status from finishing the same stream
  // twice.
  void EndStream(const RpcStatus& status) {
    if (listener) listener->stream.Finish(status);
    listener.reset();
  }

  // Const, so a seat cannot change its table: SeatOf() erases the seat and puts another in its
  // place.
  const Shared<Table> table;
  const int team;
  std::optional<Listener> listener = {};
};

// Whatever is neither a move nor a pick of cards becomes a concession. Act() counts on this when
// DestroyToken ends a battle that is still open.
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

  // Starts the server of a generation at the first call. Later calls return the same port,
  // whatever is wanted then.
  int PortFor(Generation generation, int wanted) {
    const std::lock_guard lock(ports_mutex_);
    if (!ports_.contains(generation)) {
      const auto handler = [this, generation](const ServerCall& call) { Handle(call, generation); };
      try {
        ports_.try_emplace(generation, wanted, handler);
      } catch (const std::runtime_error&) {
        // Port 0 is the usual way to ask for any free port, so a wanted one that is taken does not
        // stop the start.
        ports_.try_emplace(generation, 0, handler);
      }
    }
    if (!timekeeper_.joinable()) timekeeper_ = std::jthread([this](const std::stop_token& stop) { KeepTime(stop); });
    return ports_.at(generation).Port();
  }

  void EndStreams(const RpcStatus& status) {
    const std::lock_guard lock(mutex_);
    for (auto& [token, seat] : seats_) seat.EndStream(status);
  }

  // Cuts only the present thought short. A time of zero counts as passed, and Play() sets a new
  // one after the move.
  void StopThinking() {
    const std::lock_guard lock(mutex_);
    for (auto& [token, seat] : seats_) seat.table->server_moves_at = {};
    PlayWhatIsDue();
  }

  Switchboard<BattleFault> faults;

 private:
  void Handle(const ServerCall& call, Generation newest) try {
    const std::optional<BattleRequest> request = DecodeRequest(call.Method(), call.Request());
    // A port takes requests of its own generation and of earlier ones.
    if (!request || request->generation > newest) return call.Finish({RpcCode::Unimplemented});

    const auto struck = faults.Strike([&](const BattleFault& fault) { return fault.request == request->kind; });
    if (struck && struck->fault.kind == BattleFault::Unanswered) return;
    if (struck && struck->fault.kind == BattleFault::Refused) return call.Finish(struck->fault.status);
    // A join under any other fault gets its headers and nothing more: it takes no seat and ends no
    // earlier stream.
    if (request->kind == BattleRequest::Join) return struck ? call.SendHeaders() : Join(call, *request);

    // Ping() has let go of the lock before the sleep begins, so a slow echo holds up no moves.
    // Under a fault, other requests skip Act() but still get the empty reply of a move that was
    // played.
    if (request->kind == BattleRequest::Echo) {
      std::this_thread::sleep_for(Ping());
    } else if (!struck) {
      Act(*request);
    }
    call.Write(request->kind == BattleRequest::Echo ? call.Request() : "");
    call.Finish();
  } catch (const RpcException& error) {
    call.Finish(error.status);
  } catch (const IllegalMove& error) {
    call.Finish(Error(RpcCode::FailedPrecondition, "illegal_move", error.what()));
  }

  void Join(const ServerCall& stream, const BattleRequest& request) {
    const std::lock_guard lock(mutex_);
    // This erases seats, so it comes before a reference to one is taken.
    DropAbandoned();
    Seat& seat = SeatOf(request.join_token);
    seat.EndStream(Error(RpcCode::Aborted, "battle_joined_elsewhere"));
    stream.SendHeaders();
    seat.listener.emplace(Seat::Listener{stream, request.generation, {request.generation, seat.team}});
    Table& table = *seat.table;
    // A join can put the server's next move off but not bring it forward. If the move was due in
    // 500 ms and the new thought takes 1000 ms, it now comes after 1500 + 1000 = 2500 ms.
    table.server_moves_at = std::max(table.server_moves_at, AfterThought(table.battle, time_to_arrive));
    KeepOrLose(table, [&] { Tell(table); });
  }

  void Act(const BattleRequest& request) {
    const std::lock_guard lock(mutex_);
    const std::string& token = request.join_token;
    Seat& seat = SeatOf(token);
    Table& table = *seat.table;
    // Read before the move, which changes what the battle asks for.
    const Shared<const InputRequired> prompt = table.battle.Now().input_required;
    const auto play = [&] {
      Play(token, table, MoveOf(request, seat.team, time_->Now()));
      // KeepOrLose() does not pass a failure on, so this flag is how the request learns that its
      // move was not kept.
      if (table.is_lost) throw RpcException({RpcCode::Unavailable});
    };
    if (request.kind == BattleRequest::DestroyToken) {
      // To leave early is to give up.
      if (prompt) play();
      // If the concession could not be kept, play() has thrown before this. The token then stays
      // known, and the client can try again.
      matches_.Forget(token);
      seat.EndStream({});
      seats_.erase(token);
      return;
    }
    // Keeps a late answer to an earlier prompt from being taken for an answer to the open one.
    // Conceding fits whatever prompt is open, so it needs no id.
    const bool names_its_prompt = request.generation == Generation::Second && request.kind != BattleRequest::Concede;
    if (names_its_prompt && prompt && request.prompt_id != prompt->id) throw IllegalMove("That prompt is not open.");
    play();
  }

  // A script can make the server slow, for all who are connected.
  std::chrono::milliseconds Ping() {
    const std::lock_guard lock(mutex_);
    // The slowest direction at a joined seat counts for everybody: 300 and 1500 give 1500, which
    // is then cut to 1000.
    int milliseconds = 0;
    for (const auto& [token, seat] : seats_) {
      const ScriptStep* const direction = seat.listener ? seat.table->battle.Direction() : nullptr;
      if (direction) milliseconds = std::max(milliseconds, direction->ping_milliseconds);
    }
    return std::chrono::milliseconds(std::min(milliseconds, longest_ping_milliseconds));
  }

  void KeepTime(const std::stop_token& stop) {
    // Nobody notifies this condition. Waiting on it is a sleep that lets go of the lock and that a
    // request to stop ends early.
    std::condition_variable_any never;
    std::unique_lock lock(mutex_);
    while (!never.wait_for(lock, stop, clock_check_interval, [&] { return stop.stop_requested(); })) PlayWhatIsDue();
  }

  // The rest is called under the lock.

  void PlayWhatIsDue() {
    for (const auto& [token, seat] : seats_) {
      // Each seat has its own guard, so a failure at one table does not hold up the others. Play()
      // neither adds nor removes seats, which keeps the loop valid.
      Log::Guard([&] {
        if (const std::optional<BattleMove> move = MoveDue(*seat.table)) Play(token, *seat.table, *move);
      });
    }
  }

  std::optional<BattleMove> MoveDue(const Table& table) const {
    const Shared<const InputRequired>& prompt = table.battle.Now().input_required;
    if (!prompt || table.is_lost) return std::nullopt;
    const Instant now = time_->Now();
    // A team that the server answers for is dealt with here in full, so its deadline is not looked
    // at.
    if (table.sides[prompt->team_index].plays_by_itself) {
      if (time_->Elapsed() < table.server_moves_at) return std::nullopt;
      BattleMove move = table.battle.Answer();
      move.at = now;
      return move;
    }
    // With a deadline of 1000, a clock at 999 still waits and one at 1000 is timed out.
    if (!prompt->deadline || now.UnixSeconds() < *prompt->deadline) return std::nullopt;
    return BattleMove{.kind = BattleMove::Kind::TimeOut, .team = prompt->team_index, .at = now};
  }

  Duration AfterThought(const Battle& battle, Duration showing_time) {
    const ScriptStep* const direction = battle.Direction();
    // A script's seconds take the place of the random thought; zero leaves it to chance.
    const Duration thought = direction && direction->thinking_seconds > 0
                                 ? Duration(std::chrono::seconds(direction->thinking_seconds))
                                 : random_.Whole(shortest_thought, longest_thought) * 1ms;
    return time_->Elapsed() + showing_time + thought;
  }

  Seat& SeatOf(const std::string& token) {
    if (Seat* const taken = FindSeat(token)) return *taken;
    const std::optional<BattleRecord> record = matches_.FindMatch(token);
    if (!record) throw RpcException(Error(RpcCode::NotFound, "battle_not_found"));
    const Seat* const opposite = FindSeat(record->opponent_token);
    // If the opponent already sits at a table that is not lost, it is shared. After a loss, the
    // first of the two to come back sets the new table and the second finds it here.
    Shared<Table> table = opposite ? opposite->table : SetTable(token, *record);
    // A seat at a lost table may still be stored under this token, and emplace() would leave it
    // there.
    seats_.erase(token);
    return seats_.emplace(token, Seat{std::move(table), record->team}).first->second;
  }

  Seat* FindSeat(const std::string& token) {
    const auto found = seats_.find(token);
    return found == seats_.end() || found->second.table->is_lost ? nullptr : &found->second;
  }

  Shared<Table> SetTable(const std::string& token, const BattleRecord& record) try {
    return std::make_shared<Table>(record);
  } catch (const std::exception& problem) {
    // It was fought by other rules, in an older version.
    Log::InfoFormat("BattleServer::SetTable: Forgot a battle that cannot go on: {0}", problem.what());
    matches_.Forget(token);
    throw RpcException(Error(RpcCode::NotFound, "battle_not_found"));
  }

  // Those whose players have gone on to another match.
  void DropAbandoned() {
    for (auto entry = seats_.begin(); entry != seats_.end();) {
      const bool is_abandoned = !matches_.FindMatch(entry->first);
      if (is_abandoned) entry->second.EndStream(Error(RpcCode::NotFound, "battle_not_found"));
      entry = is_abandoned ? seats_.erase(entry) : std::next(entry);
    }
  }

  void Play(const std::string& token, Table& table, const BattleMove& move) {
    // Stands outside KeepOrLose(): a move that the battle refuses by throwing is not noted and
    // does not cost the table.
    table.battle.Play(move);
    table.server_moves_at = AfterThought(table.battle, table.battle.ShowingTime());
    KeepOrLose(table, [&] {
      // Noted before it is told, so that no client sees a move that the record lacks.
      matches_.NoteMove(token, move);
      Tell(table);
    });
  }

  // What cannot be kept, as on a full disk, has not happened: all who sit there join again, and the battle goes on from
  // its record.
  void KeepOrLose(Table& table, const std::function<void()>& keep) {
    if (Log::Guard(keep)) return;
    table.is_lost = true;
    for (auto& [token, seat] : seats_) {
      if (seat.table.get() == &table) seat.EndStream({RpcCode::Unavailable});
    }
  }

  // All who sit there.
  void Tell(const Table& table) {
    const Shared<const BattleEndState>& end = table.battle.Now().battle_end;
    for (auto& [token, seat] : seats_) {
      if (seat.table.get() != &table) continue;
      // Settled even for a seat without a listener, so the end also counts for a player who is
      // away. It may run again at a later join, which is why Settle() must hand out only once.
      const auto payload = end ? std::optional(matches_.Settle(token, *end)) : std::nullopt;
      if (!seat.listener) continue;
      auto& [stream, generation, narrator] = *seat.listener;
      for (const BattleMessage& message : narrator.CatchUp(table.battle.History(), payload))
        stream.Write(Encode(generation, message));
    }
  }

  IMatchBook& matches_;
  const Shared<const ITimeSource> time_;
  std::mutex mutex_;
  std::map<std::string, Seat> seats_;  // by join token
  Random random_{1};

  // A lock of their own, since the match book asks for a port while it is being asked itself.
  std::mutex ports_mutex_;
  std::map<Generation, RpcServer> ports_;
  // Declared last and so destroyed first: it is stopped and joined while the seats, the ports and
  // the locks still exist.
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

void BattleServer::StopThinking() {
  machinery_->StopThinking();
}

// The message is the detail, or the reason if there is none; the trailer carries the reason in
// both cases. Each error gets an id of its own.
RpcStatus BattleServer::Error(RpcCode code, RefusalCode reason, std::string_view detail) {
  return {code,
          std::string(detail.empty() ? reason.text : detail),
          {{error_code_trailer, std::string(reason.text)}, {error_instance_trailer, NewGuid()}}};
}

}  // namespace OrvikGames::Tamsic
