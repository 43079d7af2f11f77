/*
 * Models what is to be shown to the player as one base struct and a struct for each kind.
 * Event::FromRaw reads the tag in the Json and returns the matching kind as a shared const Event;
 * each kind names its tag in a static constant. PlayerProfile::FromRaw collects them and leaves
 * out one that cannot be read, so a throw for an unknown tag costs that event and not the profile.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/amounts.h"
#include "api/records/customisation.h"
#include "api/records/live_events.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"
#include "foundation/types/constants.h"

namespace OrvikGames::Tamsic {

// What has happened to the player, and has not been shown yet. It comes with the profile until it is cleared.
struct Event {
  // FromRaw hands out the kinds through a pointer to this base. The virtual destructor makes Event
  // polymorphic, so a holder can reach the fields of a kind with dynamic_cast.
  virtual ~Event() = default;

  std::string event_type, id, reason;

  static void Describe(Fields<Event>& fields);

  // As the kind that its tag names. Throws for an unknown one.
  static Shared<const Event> FromRaw(const Json& source);
};

struct AwardEventInventoryItem {
  std::string id;
  int quantity = 0, slot = 0, previous_quantity = 0, dedication_quantity = 0;

  static void Describe(Fields<AwardEventInventoryItem>& fields);
};

struct AwardEventWildcard {
  std::string id;
  int quantity = 0, new_total = 0, max_total = 0;

  static void Describe(Fields<AwardEventWildcard>& fields);
};

struct AwardEventCustomisationItem {
  std::string id, type;

  static void Describe(Fields<AwardEventCustomisationItem>& fields);
};

// Also the answer to buying something and to opening a pack.
struct AwardItemsEvent : Event {
  static constexpr std::string_view tag = PlayerProfileEventTypes::award_items;

  Amounts awarded_currency;
  std::vector<AwardEventInventoryItem> awarded_items;
  std::vector<AwardEventWildcard> awarded_wildcards;
  std::vector<AwardEventCustomisationItem> awarded_customisations;

  // Where it is the prize of a live event.
  std::vector<Prize> tournament_bracket_prizes;
  // Both ends belong to a band, so the default of 0 to 0 still covers position 0 and is no sign
  // that a bracket is missing.
  LeaderboardBracketData tournament_bracket;
  std::string tournament_id, campaign_asset_id, tournament_name, tournament_desc;
  // Positions count from 0, so -1 cannot be taken for a place: in a band of 0 to 2, position 0 is
  // inside and -1 is not. The clan position below is an empty optional instead.
  int tournament_position = -1;
  std::optional<LiveEventType> live_event_type;
  // An empty optional is not an empty list, so check it before looping.
  std::optional<std::vector<Reward>> rewards;
  int trophy_count = 0;
  std::string dedication;
  int tournament_score = 0;
  std::optional<std::vector<Reward>> tournament_prize_summary;
  std::vector<Prize> clan_tournament_bracket_prizes;
  LeaderboardBracketData clan_tournament_bracket;
  std::optional<int> clan_tournament_position, clan_tournament_score;
  std::optional<std::vector<Reward>> clan_tournament_prize_summary;
  bool has_clan_leaderboard = false;

  static void Describe(Fields<AwardItemsEvent>& fields);
};

struct RankUpEvent : Event {
  struct RewardContents {
    int deck_points = 0, deck_slots = 0;
    std::vector<std::string> unlocked_characters;
    Amounts currency_awarded;
    std::vector<CustomisationItemId> unlocked_customisation;
    bool wildcard_caps = false, wildcard_chance = false;

    static void Describe(Fields<RewardContents>& fields);
  };

  static constexpr std::string_view tag = PlayerProfileEventTypes::rank_up;

  int rank = 0;
  RewardContents reward;

  static void Describe(Fields<RankUpEvent>& fields);
};

// A part of HonourRankUpEvent and no Event itself: it has no tag, and Event::FromRaw cannot return
// it.
struct Rewards {
  Amounts awarded_currency;
  std::vector<AwardEventInventoryItem> awarded_items;
  std::vector<AwardEventCustomisationItem> awarded_customisations;

  static void Describe(Fields<Rewards>& fields);
};

struct HonourRankUpEvent : Event {
  static constexpr std::string_view tag = "honour-rank-changed";

  int honour_rank = 0;
  Rewards rewards;

  static void Describe(Fields<HonourRankUpEvent>& fields);
};

struct ReceiveBattleRewardsEvent : Event {
  static constexpr std::string_view tag = "receive-reward";

  Amounts awarded_currency;
  // Keyed here, where AwardItemsEvent has a list: a loop yields pairs, and one key holds one item.
  OrderedMap<std::string, AwardEventInventoryItem> awarded_items;
  int warlords_killed = 0, bodyguards_killed = 0, battlepass_xp_awarded = 0;

  static void Describe(Fields<ReceiveBattleRewardsEvent>& fields);
};

struct XPAwardedEvent : Event {
  static constexpr std::string_view tag = "xp-awarded";

  Amounts awarded_currency;

  static void Describe(Fields<XPAwardedEvent>& fields);
};

struct TrophiesAwardedEvent : Event {
  static constexpr std::string_view tag = "trophy-delta";

  // Signed, so it can hold a loss as well as a gain.
  int trophy_delta = 0;
  std::string trophy_faction;
  int trophy_score_delta = 0;
  bool is_tamsic = false;

  static void Describe(Fields<TrophiesAwardedEvent>& fields);
};

}  // namespace OrvikGames::Tamsic
