#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/accounts.h"
#include "battle/connection/protocol/protocol.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/json.h"
#include "engine/time/time.h"
#include "server/battle/i_match_book.h"

namespace OrvikGames::Tamsic {

struct BackendOptions {
  // Where it remembers its players; without one, they last as long as it does.
  std::filesystem::path state_file;
  Shared<const ITimeSource> time = std::make_shared<SystemTime>();
  // How far its clock is ahead of that, at least. A state never goes back to an earlier day.
  int days_ahead = 0;
  // How long the feed of changes waits for one.
  Duration feed_patience = 60s;
  // The newest that the port of its matches knows.
  Generation battle_generation = Generation::Second;
  // Whether the extras act of their own accord, as players would: they answer in the chat, and let others into clans.
  bool has_lively_extras = false;
};

// How a backend has begun.
enum class Beginning {
  AsSaved,   // or anew, if nothing was saved
  Restored,  // as it was before the last change, since its file was damaged
  Lost       // anew, since that copy was damaged, too
};

struct BattlePort {
  Generation generation = Generation::Second;
  int number = 0;

  static void Describe(Fields<BattlePort>& fields);
};
using BattlePortSource = std::function<int(Generation generation)>;

struct BackendRequest {
  std::string method;
  // Both decoded. The path "/store/v3/" is {"store", "v3", ""}.
  std::vector<std::string> path;
  std::map<std::string, std::string> query;
  std::string session_ticket;
  // Where the client reaches this server, such as "http://127.0.0.1:40123"; the live assets are there too.
  std::string server_address;
  // The code of the one that the client is in.
  std::string language;
  bool is_signed = false;  // by an administrator
  std::string body;
};

struct BackendAnswer {
  int status = 200;
  std::string body;

  // In the form in which the backend tells all its errors.
  static BackendAnswer Error(int status, std::string_view code, Json params = {});
};

// What a client has told that changes nothing in the game: an event that is tracked, the attributes of its player, or
// how messages can be pushed to its device.
struct ClientReport {
  std::string player_id;
  Json contents;
};

// The players that are there from the start.
namespace LocalPlayers {
inline constexpr char fresh[] = "new";
inline constexpr char in_tutorial[] = "tutorial";
inline constexpr char graduate[] = "graduate";
inline constexpr char past_tutorial[] = "past";
inline constexpr char clanless[] = "solo";
inline constexpr char clanmate[] = "mate";
inline constexpr char to_be_deleted[] = "deletion";
inline constexpr std::string_view all[] = {fresh,    in_tutorial, graduate,     past_tutorial,
                                           clanless, clanmate,    to_be_deleted};

// What a client without an account can log in with as one of them, on any local server. The answer has a token of their
// own.
std::string TokenOf(std::string_view player);
// By which the backend finds their accounts, as it does for whoever has signed in on a phone.
AccountToken IdentityOf(std::string_view player);
}  // namespace LocalPlayers

// What a developer does not care to play for, or to wait for.
enum class Shortcut {
  // For every player:
  GivePacks,       // one for each slot that is free
  EndWaits,        // of packs, videos, objectives and energy
  GiveAwards,      // several at once: money, a pack, wildcards
  GiveFeast,       // one award with some of everything
  GiveVictories,   // one in each campaign that has been joined, and points in each mission
  GiveTrophies,    // in each season that has been joined
  GivePassPoints,  // as far as levels are open
  FulfilGoals,     // of every objective; free slots get one first
  GiveRank,        // with what it brings
  WinCageBattles,  // the next one of each training cage
  SendInvitation,  // from a clan that has not invited them yet
  DropInvitation,  // the newest
  SendRequest,     // to join their clan, if they are asked about these
  ChangeRole,      // one step down; from the last one up again
  SendAway,        // from their clan
  Ban,             // from their clan, for a week
  GrantRequest,    // theirs, to join a clan
  DeleteMessage,   // the last that they have written
  // For the clan of each player:
  SendMessage,
  SendChallenge,  // to a friendly battle
  ReportMessage,  // to the officers
  ChangeClan,     // its description and its notice
  // For the world:
  EndOffers,     // in a minute, with the cards of the day
  EndEvents,     // all that run; their prizes wait
  ExpireEvents,  // all that have ended; their prizes can only be dismissed
  SkipDay,
  SkipWeek
};

// Answers every call of the real backend, by the simplest rules that let the game be played. Any thread may call.
class Backend final : public IMatchBook {
 public:
  // A state file that is damaged is set aside, and the copy beside it used. Throws if none can be written.
  Backend(BackendOptions options, BattlePortSource battle_port);
  ~Backend() override;

  Beginning HowItBegan() const;

  // Asked until it gives the answer, which is held back until there is something to tell: again after each change, and
  // as time passes. Whoever does not wait any longer lets go of it.
  using PendingAnswer = std::function<std::optional<BackendAnswer>()>;
  // The call has its effect when its answer is first asked for. One that fails changes nothing.
  PendingAnswer Answer(BackendRequest request);
  // How many answers are held back. Others are being worked out, as these are again after a change.
  int HeldCalls() const;
  // Tells of each change, on whichever thread makes it, until the result ends.
  Subscription OnChange(std::function<void()> hear);

  void Take(Shortcut shortcut);
  // The newest that have come to this path, such as "/players/v2/me/track", in their order. The attributes that come
  // with a login are here, too.
  std::vector<ClientReport> ReportsTo(const std::string& path) const;

  // Where clients will look for the battles that they have not finished.
  std::vector<BattlePort> BattlePortsInUse() const;
  std::optional<BattleRecord> FindMatch(const std::string& token) override;
  void NoteMove(const std::string& token, const BattleMove& move) override;
  BattleEndPayload Settle(const std::string& token, const BattleEndState& end) override;
  void Forget(const std::string& token) override;

 private:
  class Machinery;

  const std::unique_ptr<Machinery> machinery_;
};

}  // namespace OrvikGames::Tamsic
