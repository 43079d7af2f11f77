/*
 * Describes the card records by key and picks a character's texts for a language. The text getters
 * share one lookup, which prefers the entry for the language and falls back to the plain member.
 * WithTextKeys feeds that fallback: it makes a copy whose plain name, subtitle and background text
 * are keys built from the id. EmptyCharacter hands out one shared placeholder.
 */
#include "api/records/card_data.h"

namespace OrvikGames::Tamsic {
namespace {

// Returns a reference to the entry found in texts, or else to plain, so the result is valid only
// as long as the record that owns both stays alive and unchanged. An entry that is found wins even
// if its text is empty; plain is used only when Find gives null.
const std::string& InLanguage(std::string_view language, const LocalisedTexts& texts, const std::string& plain) {
  const std::string* const text = texts.Find(language);
  return text ? *text : plain;
}

// With "CHAR_LORE_", the id "CHAR_0001" gives "CHAR_LORE_0001".
std::string TextKey(std::string id, std::string_view prefix) {
  constexpr std::string_view id_prefix = "CHAR_";
  // Replaces every occurrence and goes on searching behind the inserted prefix. "CHAR_LORE_"
  // itself starts with "CHAR_", so searching again from the same place would find it forever. For
  // "CHAR_0001" the match is at 0 and the next search starts at 10. An id without "CHAR_" comes
  // back unchanged.
  for (auto at = id.find(id_prefix); at != id.npos; at = id.find(id_prefix, at + prefix.size())) {
    id.replace(at, id_prefix.size(), prefix);
  }
  // The id was taken by value, so the caller's string keeps its text while this one is edited and
  // moved out.
  return id;
}

}  // namespace

// The placeholder is built on the first call, which C++ makes safe across threads, and later calls
// return the same pointer. It is const because all callers share it. Its points of -1 tell it
// apart from a card that costs nothing, while num_spent and quantity are both 1.
const Shared<const Character>& Character::EmptyCharacter() {
  static const auto empty = std::make_shared<const Character>(Character{.points = -1, .num_spent = 1, .quantity = 1});
  return empty;
}

// Changes a copy, so those who hold this character see no difference. The id "CHAR_0001" gives the
// name "CHAR_0001", the subtitle "CHAR_SUBTITLE_0001" and the background text "CHAR_LORE_0001".
// The localised tables are copied as they are, so the getters return a key only for a language
// without an entry.
Shared<const Character> Character::WithTextKeys() const {
  // Made non-const so that the texts can be set; it becomes a pointer to const on return.
  const auto card = std::make_shared<Character>(*this);
  // The name's key is the whole id, so it does not go through TextKey.
  card->name = id;
  card->subtitle = TextKey(id, "CHAR_SUBTITLE_");
  card->background_text = TextKey(id, "CHAR_LORE_");
  return card;
}

// On a copy from WithTextKeys the fallback is the id, not a readable name.
const std::string& Character::Name(std::string_view language) const {
  return InLanguage(language, localised_name, name);
}

const std::string& Character::Subtitle(std::string_view language) const {
  return InLanguage(language, localised_subtitle, subtitle);
}

const std::string& Character::BackgroundText(std::string_view language) const {
  return InLanguage(language, localised_background_text, background_text);
}

// WithTextKeys leaves the four warlord texts alone, so here and in the three getters below the
// fallback is the record's own text even on such a copy.
const std::string& Character::WarlordIntro(std::string_view language) const {
  return InLanguage(language, localised_warlord_intro, warlord_intro);
}

const std::string& Character::WarlordOutro(std::string_view language) const {
  return InLanguage(language, localised_warlord_outro, warlord_outro);
}

const std::string& Character::WarlordStrength(std::string_view language) const {
  return InLanguage(language, localised_warlord_strength, warlord_strength);
}

const std::string& Character::WarlordWeakness(std::string_view language) const {
  return InLanguage(language, localised_warlord_weakness, warlord_weakness);
}

void ClanSettings::Describe(Fields<ClanSettings>& fields) {
  using Self = ClanSettings;
  fields("createPrice", &Self::create_price)("archetypeId", &Self::archetype_id)("unlockRank", &Self::unlock_rank);
  fields("nameLength", &Self::name_length)("descriptionLength", &Self::description_length);
  fields("messageLength", &Self::message_length);
}

void CardDataConstants::Describe(Fields<CardDataConstants>& fields) {
  using Self = CardDataConstants;
  fields("baseDeckPoints", &Self::base_deck_points)("maxDeckSize", &Self::max_deck_size);
  fields("shopUnlockRank", &Self::shop_unlock_rank);
  fields("gameSpeedModifierUnlockRank", &Self::game_speed_modifier_unlock_rank);
  fields("campaignsUnlockRank", &Self::campaigns_unlock_rank)("seasonsUnlockRank", &Self::seasons_unlock_rank);
  fields("tamsicUnlockRank", &Self::tamsic_unlock_rank)("honourRanksUnlockRank", &Self::honour_ranks_unlock_rank);
  fields("displayNameLength", &Self::display_name_length)("upgradeCommonXp", &Self::upgrade_common_xp);
  fields("upgradeRareXp", &Self::upgrade_rare_xp)("upgradeEpicXp", &Self::upgrade_epic_xp);
  fields("upgradeLegendaryXp", &Self::upgrade_legendary_xp)("rateRank", &Self::rate_rank);
  fields("clanSettings", &Self::clan_settings);
}

void CharacterUpgrade::Describe(Fields<CharacterUpgrade>& fields) {
  using Self = CharacterUpgrade;
  fields("cardCost", &Self::card_cost)("coinCost", &Self::coin_cost)("traits", &Self::traits);
  fields("increases", &Self::increases)("isOmni", &Self::is_omni)("cosmetic", &Self::cosmetic);
}

void DeckExclusions::Describe(Fields<DeckExclusions>& fields) {
  fields("characters", &DeckExclusions::characters);
}

void Character::Describe(Fields<Character>& fields) {
  using Self = Character;
  fields("id", &Self::id)("tier", &Self::tier)("name", &Self::name)("subtitle", &Self::subtitle);
  fields("backgroundText", &Self::background_text)("faction", &Self::faction);
  // Among a character's keys, this is the one with allow_unknown_names; keep the option when
  // regrouping the calls.
  fields("rarity", &Self::rarity, {.allow_unknown_names = true})("bodyType", &Self::body_type);
  fields("startingTraits", &Self::starting_traits)("traits", &Self::traits)("points", &Self::points);
  fields("melee", &Self::melee)("ranged", &Self::ranged)("psychic", &Self::psychic)("wounds", &Self::wounds);
  fields("ready", &Self::ready)("readyBuff", &Self::ready_buff)("warlord", &Self::warlord);
  fields("eventWarlord", &Self::event_warlord)("warlordTrait", &Self::warlord_trait);
  fields("warlordIntro", &Self::warlord_intro)("warlordOutro", &Self::warlord_outro);
  fields("warlordStrength", &Self::warlord_strength)("warlordWeakness", &Self::warlord_weakness);
  fields("tokenCharacter", &Self::token_character)("initiative", &Self::initiative)("movement", &Self::movement);
  fields("allegiance", &Self::allegiance)("isEventCard", &Self::is_event_card);
  // The option refers to the exact keys mode, which CardData asks for in its own description.
  fields("deckExclusions", &Self::deck_exclusions, {.skip_under_exact_keys = true})("upgrades", &Self::upgrades);
  fields("numUpgrades", &Self::num_upgrades)("numSpent", &Self::num_spent)("quantity", &Self::quantity);
  fields("seen", &Self::seen)("isLive", &Self::is_live)("keywords", &Self::keywords)("cosmetic", &Self::cosmetic);
  // The localised tables have keys of their own beside the plain texts. The getters join the two,
  // so a new localised text needs both members, both keys and a getter.
  fields("frameIdOverride", &Self::frame_id_override)("localisedName", &Self::localised_name);
  fields("localisedSubtitle", &Self::localised_subtitle)("localisedBackgroundText", &Self::localised_background_text);
  fields("localisedWarlordIntro", &Self::localised_warlord_intro);
  fields("localisedWarlordOutro", &Self::localised_warlord_outro);
  fields("localisedWarlordStrength", &Self::localised_warlord_strength);
  fields("localisedWarlordWeakness", &Self::localised_warlord_weakness);
}

void TraitData::Describe(Fields<TraitData>& fields) {
  using Self = TraitData;
  fields("title", &Self::title)("description", &Self::description)("battleDescription", &Self::battle_description);
  fields("assetId", &Self::asset_id)("effectId", &Self::effect_id)("meshId", &Self::mesh_id);
  fields("groupId", &Self::group_id)("groupTitle", &Self::group_title);
}

void StatusEffectData::Describe(Fields<StatusEffectData>& fields) {
  using Self = StatusEffectData;
  fields("title", &Self::title)("description", &Self::description)("assetId", &Self::asset_id);
  fields("overlayId", &Self::overlay_id);
}

void Rank::Describe(Fields<Rank>& fields) {
  fields("id", &Rank::id)("xp", &Rank::xp)("points", &Rank::points)("slots", &Rank::slots);
}

void AllegianceItem::Describe(Fields<AllegianceItem>& fields) {
  fields("faction", &AllegianceItem::faction)("allegiance", &AllegianceItem::allegiance);
}

void CardData::Describe(Fields<CardData>& fields) {
  using Self = CardData;
  // Among the card records, only this one asks for exact keys. The deckExclusions option in
  // Character depends on that mode, so the two belong together.
  fields.ExactKeys();
  fields("consts", &Self::consts)("characters", &Self::characters, {.never_null = true})("traits", &Self::traits);
  fields("statusEffects", &Self::status_effects)("ranks", &Self::ranks)("allegiances", &Self::allegiances);
  fields("localisation", &Self::localisation);
}

}  // namespace OrvikGames::Tamsic
