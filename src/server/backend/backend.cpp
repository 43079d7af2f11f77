/*
 * Keeps the whole game state behind one mutex and answers requests against it. Answer wraps a
 * request in an Exchange, whose rule is looked up and run at the first asking; a rule may put off
 * its answer, and the caller then asks again. Once the backend runs, changes to the state go
 * through Apply, which undoes, saves and announces them as a whole. At the start the state comes
 * from its file, from the former one or from a new founding. Battles reach their matches by token,
 * through WithMatches.
 */
#include "server/backend/backend.h"

#include <algorithm>
#include <mutex>
#include <tuple>

#include "engine/log/log.h"
#include "engine/storage/files.h"
#include "engine/text/format.h"
#include "engine/text/guid.h"
#include "server/world/events.h"

#include "clans.h"
#include "company.h"
#include "contests.h"
#include "duels.h"
#include "feeds.h"
#include "founding.h"
#include "matches.h"
#include "routes.h"
#include "shortcuts.h"

namespace OrvikGames::Tamsic {
namespace {

using namespace Server;

namespace fs = std::filesystem;

// The records are those of the client. The backend says nothing of what is not set, nor of what the client works out.
Json ForTheWire(Json json) {
  return WithoutNulls(std::move(json), [](std::string_view key, const Json& value) {
    constexpr std::string_view client_times[] = {"createdAt", "dedicationUpdatedAt", "timeFetched", "updatedAt"};
    return value.AsText() && std::ranges::count(client_times, key) > 0;
  });
}

// The state before the last change.
fs::path FormerOf(fs::path file) {
  return file += ".former";
}

Routes AllRoutes() {
  Routes routes;
  for (const auto add :
       {&AddAccountRules, &AddPlayerRules, &AddStoreRules, &AddCollectionRules, &AddBattleRules, &AddDuelRules,
        &AddEventRules, &AddLeaderboardRules, &AddClanRules, &AddChatRules, &AddInboxRules}) {
    add(routes);
  }
  routes.Add("GET /players/v4/me/changes", &Feeds::NextChange);
  return routes;
}

}  // namespace

BackendAnswer BackendAnswer::Error(int status, std::string_view code, Json params) {
  // Only a code outside the known refusals gets an id, by which this one failure can be told from
  // others.
  const std::string instance = IsAmong(refusal_codes, code) ? "" : NewGuid();
  return {
      status,
      ToText(ForTheWire(Json::Object{{"code", code}, {"errorInstanceId", instance}, {"params", std::move(params)}}))};
}

std::string LocalPlayers::TokenOf(std::string_view player) {
  return Format("local-player-{0}", player);
}

AccountToken LocalPlayers::IdentityOf(std::string_view player) {
  return {.source = "googleplay", .token = Format("local-identity-{0}", player), .identity = {}};
}

void BattlePort::Describe(Fields<BattlePort>& fields) {
  fields("generation", &BattlePort::generation)("number", &BattlePort::number);
}

// Public functions that touch the state lock mutex_, and the private ones count on that. The mutex
// is not recursive, so nothing called under the lock, be it a rule or hear_of_change_, may come
// back through a locking function. HowItBegan needs no lock, since beginning_ is settled during
// construction.
class Backend::Machinery {
 public:
  Machinery(const BackendOptions& options, BattlePortSource battle_port)
      : surroundings_{options, std::move(battle_port)} {
    const State saved = Resume(options.state_file);
    // The days never go back: with 5 saved and 3 in the options it stays 5. An option beyond the
    // last day is cut to it.
    state_.days_ahead = std::max(state_.days_ahead, std::min(options.days_ahead, World::last_day));
    // Resume may have brought the state further than the file has it. After a new beginning or a
    // restoration, saved is empty, so the state differs and is written.
    if (state_ != saved) Save();
  }

  Beginning HowItBegan() const { return beginning_; }

  // A call from its request to its answer.
  struct Exchange {
    BackendRequest request;
    std::optional<Call> call;  // from the first time on
    Later later;
    Shared<const int> held_since;  // the change after which there was nothing to tell yet
  };

  // Nothing if the answer is held back.
  std::optional<Json> Ask(Exchange& exchange) {
    const std::lock_guard lock(mutex_);
    exchange.held_since = nullptr;
    const bool may_change = exchange.request.method != "GET";
    std::optional<Json> answer;
    // The first asking runs the rule and, if that puts its answer off, tries exchange.later at
    // once. Later askings skip the rule and need the time and the events refreshed, which would
    // otherwise still be those of the first.
    if (!exchange.call) answer = ApplyRule(exchange, may_change);
    if (answer) return answer;
    Call& call = *exchange.call;
    call.now = Now();
    call.events = EventsOfToday();
    Attend(call);
    Apply(may_change, [&] { answer = exchange.later(call); });
    if (!answer) exchange.held_since = last_change_;
    return answer;
  }

  int HeldCalls() {
    const std::lock_guard lock(mutex_);
    // One reference is our own and each held exchange has another: with three held, the count is
    // 4. A change replaces the object, so the figure starts from 0 until they have asked again.
    return static_cast<int>(last_change_.use_count()) - 1;
  }

  Subscription OnChange(std::function<void()> hear) {
    const std::lock_guard lock(mutex_);
    hear_of_change_ = std::move(hear);
    return Subscription([this] {
      const std::lock_guard lock(mutex_);
      hear_of_change_ = nullptr;
    });
  }

  void Take(Shortcut shortcut) {
    const std::lock_guard lock(mutex_);
    Call call = NewCall();
    Apply(true, [&] { Server::Take(call, shortcut); });
  }

  std::vector<ClientReport> ReportsTo(const std::string& path) {
    const std::lock_guard lock(mutex_);
    const std::deque<ClientReport>& reports = surroundings_.reports[path];
    return {reports.begin(), reports.end()};
  }

  std::vector<BattlePort> BattlePortsInUse() {
    const std::lock_guard lock(mutex_);
    std::vector<BattlePort> ports;
    for (const auto& [player_id, match] : state_.matches) ports.push_back(match.port);
    return ports;
  }

  // That of this token and that of the opponent, each as its player.
  void WithMatches(const std::string& token, bool may_change, const std::function<void(Call&, Match&)>& step) {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> players;
    // The players are gathered first, because a step may erase matches, as Forget does. For token
    // A of a duel between A and B this finds A's match by its own token and B's by its opponent's.
    for (const auto& [player_id, match] : state_.matches) {
      if (match.token == token || match.battle.opponent_token == token) players.push_back(player_id);
    }
    // An empty token would also match every battle whose opponent_token is empty.
    if (token.empty() || players.empty()) return;
    Call call = NewCall();
    Apply(may_change, [&] {
      for (const std::string& player_id : players) {
        call.player_id = player_id;
        step(call, state_.matches[player_id]);
      }
    });
  }

 private:
  // Returns what the file holds.
  State Resume(const fs::path& file) {
    const bool was_saved = !file.empty() && (FindFile(file) || FindFile(FormerOf(file)));
    if (std::optional<State> saved = was_saved ? GoOnFrom(file) : std::nullopt) return std::move(*saved);
    const bool is_restored = was_saved && GoOnFrom(FormerOf(file));
    // Restored means that the former file was whole when the present one was not usable, Lost that
    // neither was. If neither exists it is a plain first start, and stays AsSaved.
    if (was_saved) beginning_ = is_restored ? Beginning::Restored : Beginning::Lost;
    if (!is_restored) BeginAnew();
    return {};
  }

  void BeginAnew() {
    state_ = {.founded_at = Now()};
    Call call = NewCall();
    Populate(call);
    BringUpToDate(call);
  }

  // Returns what the file holds, or nothing if there is none, or none that is whole.
  std::optional<State> GoOnFrom(const fs::path& file) {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) return std::nullopt;
    try {
      // Two copies: state_ is brought up to date below, while saved stays as the file has it, so
      // that the constructor can see the difference.
      const State saved = state_ = FromJsonText<State>(*text);
      if (saved.players.empty()) throw JsonError("there are no players");
      // A state from before there were foundings has its first events, which began anew with every start.
      if (state_.founded_at == Instant()) state_.founded_at = Now();
      Call call = NewCall();
      BringUpToDate(call);
      return saved;
    } catch (...) {
      // Moving the file away also keeps the next save from making the damaged file the former one.
      Log::WarningFormat("Backend::GoOnFrom: The state is damaged ({0}), and was moved to '{1}'.",
                         std::current_exception(), SetAside(file).string());
      // What was read must not reach the next attempt or a new founding, whose time would be
      // shifted by its days_ahead.
      state_ = {};
      return std::nullopt;
    }
  }

  Instant Now() const { return surroundings_.options.time->Now() + std::chrono::days(state_.days_ahead); }

  Call NewCall() { return {state_, surroundings_, feeds_, EventsOfToday(), Now()}; }

  // Made anew only when something has changed them.
  Shared<const LiveEventsResponse> EventsOfToday() {
    // Whole days: 49 hours after the founding give 2. A clock that stands before the founding
    // gives 0.
    const auto age = std::clamp<std::int64_t>((Now() - state_.founded_at) / 24h, 0, World::last_day);
    const auto cause = std::tuple(static_cast<int>(age), state_.ended_early, state_.expired_early);
    if (!events_ || cause != cause_of_events_) {
      // A new object, not a change to the old one, as calls may still hold that.
      events_ = std::make_shared<LiveEventsResponse>(EventsOn(std::get<int>(cause), state_));
      cause_of_events_ = cause;
    }
    return events_;
  }

  // Nothing if the rule holds back its answer.
  std::optional<Json> ApplyRule(Exchange& exchange, bool may_change) {
    const BackendRequest& request = exchange.request;
    Call& call = exchange.call.emplace(NewCall());
    call.query = request.query;
    call.language = request.language;
    call.server_address = request.server_address;
    call.is_signed = request.is_signed;
    const Routes::Route& route = Found(routes_.Find(request, call.ids), "not_found");
    // A ticket is checked even on routes open to anybody, so an expired one is refused there too.
    // This has to precede Attend, which goes by the player.
    if (route.access == Routes::WithSession || !request.session_ticket.empty()) Identify(call, request.session_ticket);

    Attend(call);
    Routes::Outcome outcome;
    // What the rule has changed is saved now, even if it puts off its answer.
    Apply(may_change, [&] { outcome = route.rule(call, request.body); });
    if (Json* const at_once = std::get_if<Json>(&outcome)) return std::move(*at_once);
    exchange.later = std::move(std::get<Later>(outcome));
    return std::nullopt;
  }

  void Identify(Call& call, const std::string& ticket) {
    const auto session = surroundings_.sessions.find(ticket);
    if (session == surroundings_.sessions.end() || session->second.expires_at <= call.now) {
      throw Refusal{"session-expired", {}, 401};
    }
    call.player_id = session->second.player_id;
  }

  // What follows from time alone, and from the player's being there.
  void Attend(Call& call) {
    // Kept in the surroundings and outside Apply, so a mere GET counts as a sign of life without
    // writing the state.
    if (!call.player_id.empty()) surroundings_.heard_of[call.player_id] = call.now;
    const std::vector<ChatLine*> lapsed = LapsedInvitations(call);
    const std::function<void(Call&)> deed =
        surroundings_.options.has_lively_extras ? NextDeedOfExtras(call) : std::function<void(Call&)>();
    if (lapsed.empty() && !deed) return;
    const auto follow = [&] {
      for (ChatLine* const line : lapsed) DeleteLine(call, *line, line->author);
      if (deed) deed(call);
    };
    // The player may look at what is there, even if a full disk takes nothing new.
    Log::Guard([&] { Apply(true, follow); });
  }

  // All or nothing, so that a rule may refuse at any point. The state is small enough to be copied for that, and what
  // the feeds have to tell follows from the difference.
  void Apply(bool may_change, const std::function<void()>& step) {
    // A step run this way has to leave the state alone: a change would be neither undone on
    // failure, nor saved, nor told.
    if (!may_change) return step();
    State before = state_;
    try {
      step();
      if (state_ == before) return;
      // Within the try, so that a failed write takes the change back in memory too.
      Save();
    } catch (...) {
      state_ = std::move(before);
      throw;
    }
    // Told only once it is saved, when nothing can undo it any more.
    feeds_.Tell(before, state_);
    last_change_ = std::make_shared<const int>();
    if (hear_of_change_) hear_of_change_();
  }

  void Save() const {
    const fs::path& file = surroundings_.options.state_file;
    if (file.empty()) return;
    KeepFormer(file);
    WriteFile(file, ToJsonText(state_));
  }

  // A second name for the present file, which costs next to nothing. Until the new one takes its place, both are whole.
  static void KeepFormer(const fs::path& file) {
    // After a damaged file was set aside there is none here, so the former one, from which the
    // state came, survives the next save.
    if (!FindFile(file)) return;
    std::error_code ignored;
    // The link cannot be made while its name is taken. A failure here costs only the former state,
    // and does not stop the save.
    fs::remove(FormerOf(file), ignored);
    fs::create_hard_link(file, FormerOf(file), ignored);
  }

  const Routes routes_ = AllRoutes();
  std::mutex mutex_;
  Shared<const int> last_change_ = std::make_shared<const int>();  // shared with the calls that are held since then
  std::function<void()> hear_of_change_;
  State state_;
  Beginning beginning_ = Beginning::AsSaved;
  Surroundings surroundings_;
  Feeds feeds_;
  Shared<const LiveEventsResponse> events_;
  std::tuple<int, OrderedMap<std::string, Instant>, OrderedMap<std::string, Instant>> cause_of_events_;
};

Backend::Backend(BackendOptions options, BattlePortSource battle_port)
    : machinery_(std::make_unique<Machinery>(options, std::move(battle_port))) {}

Backend::~Backend() = default;

Beginning Backend::HowItBegan() const {
  return machinery_->HowItBegan();
}

// Nothing runs until the returned function is called. An empty result means to call it again after
// a change; the shared exchange keeps the progress between calls. The Backend has to outlive the
// function, which holds a plain pointer to it.
Backend::PendingAnswer Backend::Answer(BackendRequest request) {
  const auto exchange = std::make_shared<Machinery::Exchange>(Machinery::Exchange{std::move(request)});
  return [this, exchange]() -> std::optional<BackendAnswer> {
    try {
      const std::optional<Json> answer = machinery_->Ask(*exchange);
      return answer ? std::optional(BackendAnswer{200, ToText(ForTheWire(*answer))}) : std::nullopt;
    } catch (const Refusal& refusal) {
      return BackendAnswer::Error(refusal.status, refusal.code.text, refusal.params);
    } catch (const JsonError& error) {
      // It may be in a script that somebody is writing.
      Log::InfoFormat("Backend::Answer: {0}", error.what());
      return BackendAnswer::Error(400, "invalid_request", Json::Object{{"problem", error.what()}});
    } catch (const std::exception& error) {
      Log::Exception(error);
      return BackendAnswer::Error(500, "internal_error");
    }
  };
}

int Backend::HeldCalls() const {
  return machinery_->HeldCalls();
}

Subscription Backend::OnChange(std::function<void()> hear) {
  return machinery_->OnChange(std::move(hear));
}

void Backend::Take(Shortcut shortcut) {
  machinery_->Take(shortcut);
}

std::vector<ClientReport> Backend::ReportsTo(const std::string& path) const {
  return machinery_->ReportsTo(path);
}

std::vector<BattlePort> Backend::BattlePortsInUse() const {
  return machinery_->BattlePortsInUse();
}

std::optional<BattleRecord> Backend::FindMatch(const std::string& token) {
  std::optional<BattleRecord> found;
  machinery_->WithMatches(token, false, [&](Call&, const Match& match) {
    // WithMatches also visits the opponent's match, hence the comparison. The record is copied
    // while the lock is held.
    if (match.token == token) found = match.battle;
  });
  return found;
}

void Backend::NoteMove(const std::string& token, const BattleMove& move) {
  machinery_->WithMatches(token, true, [&](Call& call, Match& match) {
    Begin(call, match);
    // Both players' matches get the move, so that the two records agree.
    match.battle.moves.push_back(move);
  });
}

BattleEndPayload Backend::Settle(const std::string& token, const BattleEndState& end) {
  BattleEndPayload payload;
  machinery_->WithMatches(token, true, [&](Call& call, Match& match) {
    Begin(call, match);
    // The first report settles the battle for both sides and keeps each payload. A second report,
    // from either side, gets the stored result and is not settled again.
    if (!match.payload) match.payload = Server::Settle(call, match, end);
    if (match.token == token) payload = *match.payload;
  });
  return payload;
}

void Backend::Forget(const std::string& token) {
  machinery_->WithMatches(token, true, [&](Call& call, const Match& match) {
    // The opponent's match stays until it is forgotten by its own token.
    if (match.token == token) call.state.matches.Erase(call.player_id);
  });
}

}  // namespace OrvikGames::Tamsic
