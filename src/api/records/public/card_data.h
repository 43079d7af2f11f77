#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/amounts.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// The card database: the largest answer of the backend, fetched once at the start.

struct ClanSettings {
  std::optional<Amounts> create_price;  // there may be none yet
  std::string archetype_id;
  int unlock_rank = 0;
  int name_length = 0, description_length = 0, message_length = 0;

  static void Describe(Fields<ClanSettings>& fields);
};

// Ranks count from 0, here and everywhere.
struct CardDataConstants {
  int base_deck_points = 0;  // those of the player's rank come on top
  int max_deck_size = 0;
  int shop_unlock_rank = 0, game_speed_modifier_unlock_rank = 0, campaigns_unlock_rank = 0;
  int seasons_unlock_rank = 0, tamsic_unlock_rank = 0, honour_ranks_unlock_rank = 0;
  int display_name_length = 0;
  int upgrade_common_xp = 0, upgrade_rare_xp = 0, upgrade_epic_xp = 0, upgrade_legendary_xp = 0;
  int rate_rank = 0;  // every so many ranks the player is asked to rate the game; 0 for never
  ClanSettings clan_settings;

  static void Describe(Fields<CardDataConstants>& fields);
};

struct CharacterUpgrade {
  int card_cost = 0, coin_cost = 0;
  std::vector<std::string> traits;
  Amounts increases;  // by CharacterAttribute
  bool is_omni = false, cosmetic = false;

  static void Describe(Fields<CharacterUpgrade>& fields);
};

// The cards that may not share a deck with this one.
struct DeckExclusions {
  std::vector<std::string> characters;

  static void Describe(Fields<DeckExclusions>& fields);
};

// One text by language codes.
using LocalisedTexts = OrderedMap<std::string, std::string>;

// A card, with its values before any upgrade.
struct Character {
  std::string id;
  int tier = 0;  // the rank at which it can be found
  std::string name, subtitle, background_text;
  std::string faction;
  Rarity rarity = Rarity::Invalid;
  std::string body_type;
  std::vector<std::string> starting_traits, traits;
  int points = 0;
  int melee = 0, ranged = 0, psychic = 0, wounds = 0;
  std::string ready;
  bool ready_buff = false;
  bool warlord = false, event_warlord = false;
  std::string warlord_trait;
  std::string warlord_intro, warlord_outro, warlord_strength, warlord_weakness;
  bool token_character = false;
  int initiative = 0;
  std::optional<int> movement;
  std::string allegiance;
  std::optional<bool> is_event_card;
  DeckExclusions deck_exclusions;  // not in the card database
  std::vector<CharacterUpgrade> upgrades;
  // Of the player's own card. The quantity counts all copies ever received, also those that were spent.
  int num_upgrades = 0, num_spent = 0, quantity = 0;
  std::optional<bool> seen;
  bool is_live = false;
  std::vector<std::string> keywords;
  bool cosmetic = false;
  std::string frame_id_override;
  LocalisedTexts localised_name, localised_subtitle, localised_background_text;
  LocalisedTexts localised_warlord_intro, localised_warlord_outro, localised_warlord_strength,
      localised_warlord_weakness;

  static void Describe(Fields<Character>& fields);

  // Stands in where there is no card.
  static const Shared<const Character>& EmptyCharacter();
  // A copy whose plain texts are the keys of those that the player reads.
  Shared<const Character> WithTextKeys() const;

  // In the language of this code, or else the plain text.
  const std::string& Name(std::string_view language) const;
  const std::string& Subtitle(std::string_view language) const;
  const std::string& BackgroundText(std::string_view language) const;
  const std::string& WarlordIntro(std::string_view language) const;
  const std::string& WarlordOutro(std::string_view language) const;
  const std::string& WarlordStrength(std::string_view language) const;
  const std::string& WarlordWeakness(std::string_view language) const;
};

// Cards by their ids. None is null.
using Characters = OrderedMap<std::string, Shared<const Character>>;

struct TraitData {
  std::string title, description, battle_description;
  std::string asset_id, effect_id, mesh_id;
  // The levels of one trait form a group.
  std::string group_id, group_title;

  static void Describe(Fields<TraitData>& fields);
};

using TraitTable = OrderedMap<std::string, TraitData>;

struct StatusEffectData {
  std::string title, description, asset_id, overlay_id;

  static void Describe(Fields<StatusEffectData>& fields);
};

struct Rank {
  int id = 0, xp = 0;
  int points = 0, slots = 0;  // of a deck

  static void Describe(Fields<Rank>& fields);
};

struct AllegianceItem {
  std::string faction, allegiance;

  static void Describe(Fields<AllegianceItem>& fields);
};

struct CardData {
  CardDataConstants consts;
  Characters characters;
  TraitTable traits;
  OrderedMap<std::string, StatusEffectData> status_effects;
  std::vector<Rank> ranks;
  std::vector<AllegianceItem> allegiances;
  OrderedMap<std::string, std::string> localisation;

  static void Describe(Fields<CardData>& fields);
};

}  // namespace OrvikGames::Tamsic
