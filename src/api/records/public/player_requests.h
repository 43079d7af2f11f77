/*
 * Holds the bodies of calls that change or report something about the player, such as names,
 * decks, attributes and progress. They are plain values, and the caller has to set each index,
 * since the default of 0 is an index too. All but the first, which picks the fields of the profile
 * to fetch, declare a static Describe over their own Fields.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// What a player tells the backend about themselves.

struct PlayerProfileRequest {
  std::string fields;  // joined by commas; empty for all
};

struct PlayerChangeNameRequest {
  std::string display_name;

  static void Describe(Fields<PlayerChangeNameRequest>& fields);
};

struct PlayerClearEventsRequest {
  std::string events_to_clear;  // joined by commas

  static void Describe(Fields<PlayerClearEventsRequest>& fields);
};

struct PlayerUpdateDecksRequest {
  std::string deck_id;
  int selected_tab = 0;
  std::string warlord;
  // The outer position is the tab and the inner one the place within it: decks[2][0] is the first
  // bodyguard of the third tab. The warlord above is a single one for the whole request.
  std::vector<std::vector<std::string>> decks;  // the bodyguards of each tab
  std::string training_cage_id;
  // Optional because 0 is itself an index and could not stand for none.
  std::optional<int> training_cage_battle_index;

  static void Describe(Fields<PlayerUpdateDecksRequest>& fields);
};

// PlayerUpdateDecksRequest without the warlord and the bodyguards, for when only the tab changes.
struct PlayerUpdateSelectedDeckTabRequest {
  std::string deck_id;
  int selected_tab = 0;
  std::string training_cage_id;
  std::optional<int> training_cage_battle_index;

  static void Describe(Fields<PlayerUpdateSelectedDeckTabRequest>& fields);
};

struct UserAttribute {
  std::string attribute, value;

  static void Describe(Fields<UserAttribute>& fields);
};

struct PlayerUpdateUserAttributesRequest {
  std::vector<UserAttribute> attributes;

  static void Describe(Fields<PlayerUpdateUserAttributesRequest>& fields);
};

struct CompleteFtueRequest {
  std::string stage;
  bool stage_skipped = false;

  static void Describe(Fields<CompleteFtueRequest>& fields);
};

struct ClaimObjectiveRequest {
  int objective_slot_index = 0;
  bool return_reward = false;

  static void Describe(Fields<ClaimObjectiveRequest>& fields);
};

struct RefreshObjectiveSlotRequest {
  int objective_slot_index = 0;

  static void Describe(Fields<RefreshObjectiveSlotRequest>& fields);
};

struct CharactersSeenRequest {
  std::vector<std::string> character_ids;

  static void Describe(Fields<CharactersSeenRequest>& fields);
};

struct RateGameShownRequest {
  int view_count = 0;
  std::string outcome, location;

  static void Describe(Fields<RateGameShownRequest>& fields);
};

struct TrackRequest {
  std::string event_id;
  // An object by its type, so a bare list or number cannot be the payload.
  Json::Object payload;

  static void Describe(Fields<TrackRequest>& fields);
};

}  // namespace OrvikGames::Tamsic
