#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/accounts.h"
#include "api/records/notifications.h"
#include "api/records/player_profile.h"
#include "engine/records/record.h"
#include "server/backend/backend.h"

namespace OrvikGames::Tamsic::Server {

inline constexpr std::int64_t seconds_of_a_day = 24 * 60 * 60;

// All that the backend remembers. Others are named by their ids and times are moments, so that nothing in here goes
// stale.

using Tamsic::operator==;

struct OwnedCard {
  int quantity = 0, spent = 0, level = 0;
  bool seen = false;

  static void Describe(Fields<OwnedCard>& fields);
};

struct PackSlot {
  std::string pack_id;  // empty for a free slot
  int rank = 0;
  std::optional<Instant> opens_at;  // none until it has been started

  static void Describe(Fields<PackSlot>& fields);
};

struct GoalSlot {
  std::optional<int> goal;  // see World::GoalAfter()
  int counter_at_start = 0;
  bool seen = false;
  std::optional<Instant> next_at;

  static void Describe(Fields<GoalSlot>& fields);
};

// A player's part in a campaign, or in one stage of an exploration.
struct CampaignRun {
  LiveEventCampaignSaveData save;
  Instant energy_at;  // when the energy was as the save data says

  static void Describe(Fields<CampaignRun>& fields);
};

// An entry of an inbox.
struct Note {
  std::string id;
  NotificationMetadataType type = NotificationMetadataType::Invalid;
  Instant at;
  std::string by, clan_id, message_id;
  std::optional<int> duration;  // of a ban

  static void Describe(Fields<Note>& fields);

  bool InvitesTo(std::string_view clan) const {
    return type == NotificationMetadataType::ClanInvite && clan_id == clan;
  }
  bool IsRequestOf(std::string_view player) const {
    return type == NotificationMetadataType::ClanRequest && by == player;
  }
};

struct Membership {
  std::string clan_id;
  ClanPower power = ClanPower::Member;
  Instant since;

  static void Describe(Fields<Membership>& fields);
};

// A clan that the player has left since.
struct FormerClan {
  std::string clan_id;
  Instant since, until;

  static void Describe(Fields<FormerClan>& fields);
};

struct Player {
  std::string id, token;
  bool is_extra = false;      // one of those who only fill the clans and the leaderboards
  PlayerProfileBase profile;  // but for what follows from the rest
  OrderedMap<std::string, OwnedCard> cards;
  std::vector<PackSlot> packs;
  std::vector<GoalSlot> goals;
  int goals_given = 0;
  std::vector<Json> events;
  OrderedMap<std::string, CampaignRun> runs;
  OrderedMap<std::string, LiveEventSaveData> live_events;  // all other kinds
  OrderedMap<std::string, Instant> comes_back_at;          // free packs and videos, by their ids
  std::vector<std::string> marks;
  std::optional<Membership> membership;
  std::vector<FormerClan> former_clans;  // the oldest first
  std::vector<Note> inbox;
  std::vector<AccountToken> identities;
  std::optional<Instant> deletion_at;

  static void Describe(Fields<Player>& fields);

  // Something that happens once, such as ("seen", "PACK_VHARN").
  bool Has(std::string_view what, std::string_view id) const;
  // Returns whether it is new.
  bool Mark(std::string_view what, std::string_view id);

  int Counter(std::string_view name) const { return profile.value_trackers.ValueOr(name, 0); }
  bool IsIn(std::string_view clan_id) const { return membership && membership->clan_id == clan_id; }
  // Empty for none, and for what is long past.
  std::string ClanAt(Instant moment) const;
  void LeaveClan(Instant at);
};

struct Ban {
  std::string member_id;
  Instant at;
  std::optional<int> duration;  // none for ever

  static void Describe(Fields<Ban>& fields);

  bool Holds(Instant now) const { return !duration || now < at + std::chrono::seconds(*duration); }
};

struct ChatLine {
  std::string id, author, client_id;
  Json contents;
  Instant at;
  std::optional<Instant> edited_at, deleted_at;
  std::string deleted_by;
  std::optional<Instant> open_until;  // of an invitation to a battle

  static void Describe(Fields<ChatLine>& fields);
};

struct ClanHall {
  Clan clan;  // but for its members and its times
  Instant updated_at;
  std::optional<Instant> dedicated_at;
  std::string notice;
  std::vector<ChatLine> chat;  // the oldest first
  std::vector<Ban> bans;
  std::vector<Note> inbox;

  static void Describe(Fields<ClanHall>& fields);
};

// What the outcome of a battle counts for.
struct Stake {
  GameMode mode = GameMode::War;
  std::string id;  // of the season, contest, cage or clan
  int index = 0;   // of the battle in its cage

  static void Describe(Fields<Stake>& fields);
};

// A battle from its matchmaking until its end has been acknowledged.
struct Match {
  std::string token;
  BattlePort port;
  Stake stake;
  BattleRecord battle;
  std::optional<BattleEndPayload> payload;  // once it has been settled

  static void Describe(Fields<Match>& fields);
};

struct State {
  Instant founded_at;
  int days_ahead = 0;                // of the clock on the wall
  Instant offers_end_at;             // earlier than they would; long ago, as a rule
  std::int64_t card_shop_ahead = 0;  // of the day, in seconds
  // Events whose last battle, or whose last day for claims, came before its time.
  OrderedMap<std::string, Instant> ended_early, expired_early;
  OrderedMap<std::string, Player> players;
  OrderedMap<std::string, ClanHall> clans;
  OrderedMap<std::string, Match> matches;  // by the ids of their players
  std::int64_t last_number = 0;

  static void Describe(Fields<State>& fields);

  // These ascend, also as texts.
  std::string NewId() { return std::to_string(1'000'000'000 + ++last_number); }
  std::vector<const Player*> MembersOf(std::string_view clan_id) const;
  // Null for an unknown token.
  const Match* MatchWith(std::string_view token) const;
};

}  // namespace OrvikGames::Tamsic::Server
