#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/live_events.h"
#include "foundation/types/element_at.h"
#include "server/backend/backend.h"
#include "server/backend/refusal_code.h"

#include "state.h"

namespace OrvikGames::Tamsic::Server {

class Feeds;

// Ends a call with an error for the client.
struct Refusal {
  RefusalCode code;
  Json params;
  int status = 400;
};

inline void Require(bool condition, RefusalCode code) {
  if (!condition) throw Refusal{code};
}

// What a search has found; otherwise the call is refused.
template <class Pointer>
auto& Found(Pointer&& pointer, RefusalCode code) {
  if (!pointer) throw Refusal{code, {}, 404};
  return *pointer;
}

// The first of a list with this value; null if there is none.
template <class List, class Member, class Value>
auto* With(List& list, Member member, const Value& value) {
  const auto found = std::ranges::find(list, value, member);
  return found == list.end() ? nullptr : &*found;
}

struct Session {
  std::string player_id;
  Instant expires_at;
};

// An invitation to battle, for as long as its host waits for the answer.
struct OpenBattle {
  std::string host, deck_id;
  std::string clan_id;  // of those who may take it up; empty for anybody who knows its id
  Instant since, open_until;
  bool is_cancelled = false;
  std::string host_token;  // of the match, once somebody has taken it up

  bool IsOpen(Instant now) const { return !is_cancelled && host_token.empty() && now < open_until; }
};

// What lasts only as long as the server runs.
struct Surroundings {
  const BackendOptions options;
  const BattlePortSource battle_port;
  std::map<std::string, Session> sessions;                        // by their tickets
  std::map<std::string, std::weak_ptr<OpenBattle>> open_battles;  // by their ids
  std::map<std::string, Instant> heard_of;                        // when each player was last there
  std::vector<Instant> code_tries;                                // for accounts, within the last minute
  std::map<std::string, std::deque<ClientReport>> reports;        // by their paths, the newest last

  void Note(const std::string& path, ClientReport report);
};

// One request, and all that its rule may look at and change.
struct Call {
  State& state;
  Surroundings& surroundings;
  Feeds& feeds;
  Shared<const LiveEventsResponse> events;  // those of the day; see EventsOn()
  Instant now;
  std::string player_id;  // empty without a session
  // The segments of the path that the route leaves open.
  std::vector<std::string> ids;
  std::map<std::string, std::string> query;
  std::string language, server_address;
  bool is_signed = false;  // by an administrator

  Player& Me() const { return PlayerWith(player_id); }
  Player& PlayerWith(std::string_view id) const { return Found(state.players.Find(id), "player_not_found"); }
  // An id that must be a number.
  int Number(std::size_t index) const { return FromJsonText<int>(ids.at(index)); }
  std::string Query(const std::string& key) const { return query.contains(key) ? query.at(key) : ""; }

  // In whole seconds, rounded up: whoever waits that long finds that the moment has come.
  int OffsetOf(Instant moment) const;
  double MillisecondsTo(Instant moment) const { return Seconds(moment - now) * 1000; }
  // The offsets of the world count from its founding.
  Instant MomentOf(int offset) const { return state.founded_at + std::chrono::seconds(offset); }
  int FromNow(int offset) const { return OffsetOf(MomentOf(offset)); }
};

// A rule returns this to hold back its answer. It is asked again and again, until it gives one or refuses.
using Later = std::function<std::optional<Json>(Call& call)>;

}  // namespace OrvikGames::Tamsic::Server
