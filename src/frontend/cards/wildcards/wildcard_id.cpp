/*
 * Builds the ids of wildcards, takes them apart again, and derives the keys of their texts. An id
 * is a rarity, alone or followed by a separator and a faction. Keys take the words for the faction
 * from a table of their own, since these differ from the names in the ids.
 */
#include "wildcard_id.h"

#include "engine/text/format.h"
#include "engine/text/letter_case.h"

namespace OrvikGames::Tamsic::WildcardId {
namespace {

constexpr char separator = '_';

// What the keys of texts call a faction.
constexpr const char* faction_words[] = {"",       "VHARN",    "SYLITHAR", "AURELAN_WARDENS", "OSSUAN",
                                         "GRUKKS", "VIGILARS", "KESSAI",   "HIVRELS",         "DELVAR_HOLDS"};

std::string UpperName(auto value) {
  return UpperCased(NameOf(value));
}

// "RARE_GRUKKS" in "RARE_GRUKK"; empty for a kind that does not exist.
std::string WordsOf(std::string_view id) {
  const Rarity rarity = RarityOf(id);
  const Faction faction = FactionOf(id);
  if (rarity == Rarity::Invalid || (faction == Faction::Invalid && !IsTrue(id))) return {};
  if (IsTrue(id)) return UpperName(rarity);
  // The value of the faction is the index, so the table must keep the order of the enum.
  return UpperName(rarity) + separator + faction_words[static_cast<int>(faction)];
}

}  // namespace

std::string Of(Rarity rarity, Faction faction) {
  return faction == Faction::Invalid ? UpperName(rarity) : UpperName(rarity) + separator + UpperName(faction);
}

bool IsTrue(std::string_view id) {
  return id.find(separator) == id.npos;
}

Rarity RarityOf(std::string_view id) {
  // Without a separator, find gives npos and substr takes the whole id.
  return ParseOrDefault(id.substr(0, id.find(separator)), Rarity::Invalid);
}

Faction FactionOf(std::string_view id) {
  // Needed before the next step: npos + 1 is 0, so "EPIC" would be read as a faction.
  if (IsTrue(id)) return Faction::Invalid;
  const std::string_view rest = id.substr(id.find(separator) + 1);
  return ParseOrDefault(rest.substr(0, rest.find(separator)), Faction::Invalid);
}

std::string SpendDescriptionKey(std::string_view id) {
  const std::string words = WordsOf(id);
  const Faction faction = FactionOf(id);
  // These two were named before the others.
  const bool is_short = faction == Faction::Grukk || faction == Faction::Vigilar;
  // "RARE_GRUKK" gives "SPEND_RARE_GRUKKS_DESC", but "RARE_VHARN" gives
  // "SPEND_WILDCARD_RARE_VHARN_DESC".
  return words.empty() ? "" : Format(is_short ? "SPEND_{0}_DESC" : "SPEND_WILDCARD_{0}_DESC", words);
}

std::string ChooseCardHeaderKey(std::string_view id) {
  const std::string words = WordsOf(id);
  return words.empty() ? "" : Format("CHOOSE_CARD_WILDCARD_{0}_HEADER", words);
}

}  // namespace OrvikGames::Tamsic::WildcardId
