#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/card_data.h"
#include "api/records/clans.h"
#include "api/records/live_event_progress.h"
#include "api/records/player_events.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

struct Wildcard {
  int current_amount = 0, max_amount = 0;

  static void Describe(Fields<Wildcard>& fields);
};

struct Deck {
  std::string deck_tab_name, warlord;
  std::vector<std::string> bodyguards;

  static void Describe(Fields<Deck>& fields);
};

struct ProfileDecks {
  int current_deck_tab = 0;
  std::vector<Deck> decks;

  static void Describe(Fields<ProfileDecks>& fields);
};

// The player's account with the publisher. The password is never logged or shown.
struct ZentarCredentials {
  std::string platform_user_id, password;

  static void Describe(Fields<ZentarCredentials>& fields);
};

struct PlayerRankProgress {
  int progress_to_next_rank = 0, required_for_next_rank = 0;

  static void Describe(Fields<PlayerRankProgress>& fields);
};

struct PlayerProfileGachaSlotItem {
  int open_delay = 0;  // the seconds that the pack takes, once it has been started
  std::string pack_id;
  int rank = 0;
  int unlocks_in = 0;  // in milliseconds; 0 until it has been started

  static void Describe(Fields<PlayerProfileGachaSlotItem>& fields);
};

struct GachaSlot {
  std::string pack_id;
  int rank = 0;
  int open_delay = 0;
  std::optional<Instant> unlocks_at;

  static std::optional<GachaSlot> FromRaw(const std::optional<PlayerProfileGachaSlotItem>& source, Instant now);
};

struct Objective {
  std::string id, asset_id, title, description;
  int current_amount = 0, amount_needed = 0, xp_reward = 0;
  std::optional<bool> seen;

  static void Describe(Fields<Objective>& fields);
};

struct ObjectiveSlot {
  std::optional<Objective> objective;
  std::optional<int> next_objective_time_offset;
  std::optional<Instant> next_objective_time;

  static void Describe(Fields<ObjectiveSlot>& fields);

  void CalculateTimes(Instant now);
};

// One flag for each battle of the cage.
struct TrainingCageResult {
  std::vector<bool> battles_won, prizes_claimed;

  bool operator==(const TrainingCageResult&) const = default;
  static void Describe(Fields<TrainingCageResult>& fields);
};

struct TrainingCageSaveData {
  Faction last_faction_played = Faction::Invalid;
  OrderedMap<std::string, TrainingCageResult> cage_results;

  bool operator==(const TrainingCageSaveData&) const = default;
  static void Describe(Fields<TrainingCageSaveData>& fields);
};

// What the player's profile keeps just as the backend sends it.
struct PlayerProfileBase {
  std::optional<std::string> display_name;  // none until the player has chosen one
  int rank = 0;
  PlayerRankProgress rank_progress;
  int season_arena_lifetime_max = 0;
  ZentarCredentials zentar_credentials;
  Amounts wallet, items_bought, value_trackers;
  OrderedMap<std::string, Wildcard> wildcards;
  OrderedMap<std::string, ProfileDecks> decks;
  OrderedMap<std::string, std::vector<Deck>> saved_decks;
  std::vector<std::string> ftue_stages_complete, warlords_fought;
  std::vector<ObjectiveSlot> objective_slots;
  std::optional<LiveEventSeasonSaveData> season_save;
  std::optional<PlayerCustomisations> customisation;
  std::optional<PlayerClan> clan;
  TrainingCageSaveData training_cages;

  static void Describe(Fields<PlayerProfileBase>& fields);

  // Empty without a clan.
  std::string ClanId() const { return clan ? clan->clan.clan_id : ""; }
};

// The profile on the wire. It is of no use without the first four of these.
struct PlayerProfileResponse : PlayerProfileBase {
  std::optional<Characters> cards;
  std::optional<std::vector<std::optional<PlayerProfileGachaSlotItem>>> gacha_slots;
  std::optional<std::vector<Json>> events;
  std::optional<OrderedMap<std::string, int>> timestamp_offsets;
  OrderedMap<std::string, LiveEventSaveData> live_events;
  std::optional<int> scheduled_account_deletion_offset;

  static void Describe(Fields<PlayerProfileResponse>& fields);
};

enum class ProfileType { Invalid, InitialRestore, InitialServer, InitialLocal, Fetched };

// The profile as the game uses it: with moments for offsets, and its events typed. It is made once for each answer, and
// only read after that.
struct PlayerProfile : PlayerProfileBase {
  ProfileType profile_type = ProfileType::Invalid;
  // When it was asked for, on the steady clock: the other one may be set at any time.
  Duration fetched_at = Duration::min();
  std::string id;
  // Every card that can be collected. Its name, subtitle and lore are keys of texts.
  Characters cards;
  std::vector<std::optional<GachaSlot>> gacha_slots;
  std::vector<Shared<const Event>> events;
  OrderedMap<std::string, Instant> timestamps;
  OrderedMap<std::string, LiveEventSaveData> live_events;
  std::optional<Instant> scheduled_account_deletion;
  Shared<const PlayerProfileResponse> response;

  // Leaves `id` and `fetched_at` to the caller. Throws if something is missing. An event that cannot be
  // read is logged and left out: a newer backend must not keep the player from his profile.
  // A card that has not changed since the previous profile stays the same object, and so can all that was made of it.
  static PlayerProfile FromRaw(ProfileType profile_type, Shared<const PlayerProfileResponse> source, Instant now,
                               const PlayerProfile* previous = nullptr);

  int GetCurrency(std::string_view key) const { return wallet.ValueOr(key, 0); }
  std::optional<Instant> GetTimestamp(std::string_view key) const;
  Instant GetTimestamp(std::string_view key, Instant default_value) const {
    return timestamps.ValueOr(key, default_value);
  }

  // The ids of the events that have been shown. All profiles of one player share the list for as long as the process
  // lives, since the next profile may still hold an event that is being cleared. Null without an id.
  std::vector<std::string>* HandledEvents() const;
};

}  // namespace OrvikGames::Tamsic
