/*
 * Checks how the id of a wildcard kind is read and built. The first test feeds ids to the readers
 * of rarity, faction and text keys, among them ids that are cut short or name nothing. The second
 * builds ids from the members of both enums and looks up their texts in the packaged tables, so a
 * new member without texts makes it fail.
 */
#include "frontend/cards/wildcards/wildcard_id.h"

#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "engine/localisation/text_tables.h"
#include "engine/records/enum_names.h"
#include "engine/storage/folders.h"

namespace OrvikGames::Tamsic {
namespace {

// An id without an underscore is expected to be true even if it names no rarity, as "VHARN" shows,
// while "RARE_" is not.
struct Case {
  const char* id;
  Rarity rarity;
  Faction faction;
  bool is_true;
  const char *spend_key, *choose_key;
};

TEST(WildcardIdTest, SaysWhichCardsItFits) {
  using enum Rarity;
  // Case does not matter, and a third part is passed over: "RARE_VIGILAR_MORE" still gives
  // Vigilar. Without a valid rarity, or with a second part that is no faction, both keys are
  // empty.
  const Case cases[] = {
      {"LEGENDARY", Legendary, Faction::Invalid, true, "SPEND_WILDCARD_LEGENDARY_DESC",
       "CHOOSE_CARD_WILDCARD_LEGENDARY_HEADER"},
      {"epic_vharn", Epic, Faction::Vharn, false, "SPEND_WILDCARD_EPIC_VHARN_DESC",
       "CHOOSE_CARD_WILDCARD_EPIC_VHARN_HEADER"},
      {"COMMON_SYLITH", Common, Faction::Sylith, false, "SPEND_WILDCARD_COMMON_SYLITHAR_DESC",
       "CHOOSE_CARD_WILDCARD_COMMON_SYLITHAR_HEADER"},
      {"RARE_GRUKK", Rare, Faction::Grukk, false, "SPEND_RARE_GRUKKS_DESC", "CHOOSE_CARD_WILDCARD_RARE_GRUKKS_HEADER"},
      {"RARE_VIGILAR_MORE", Rare, Faction::Vigilar, false, "SPEND_RARE_VIGILARS_DESC",
       "CHOOSE_CARD_WILDCARD_RARE_VIGILARS_HEADER"},
      {"RARE_", Rare, Faction::Invalid, false, "", ""},
      {"RARE_NOBODY", Rare, Faction::Invalid, false, "", ""},
      {"", Invalid, Faction::Invalid, true, "", ""},
      {"VHARN", Invalid, Faction::Invalid, true, "", ""},
  };
  for (const auto& [id, rarity, faction, is_true, spend_key, choose_key] : cases) {
    EXPECT_EQ(WildcardId::RarityOf(id), rarity) << id;
    EXPECT_EQ(WildcardId::FactionOf(id), faction) << id;
    EXPECT_EQ(WildcardId::IsTrue(id), is_true) << id;
    EXPECT_EQ(WildcardId::SpendDescriptionKey(id), spend_key) << id;
    EXPECT_EQ(WildcardId::ChooseCardHeaderKey(id), choose_key) << id;
  }
}

TEST(WildcardIdTest, EveryKindHasItsTexts) {
  Assets assets(Folders::Find().packaged);
  TextTables texts(assets);
  for (const char* const language : {"English", "German"}) {
    texts.SetLanguage(language);
    for (const EnumMember& rarity : EnumTableOf<Rarity>().members) {
      for (const EnumMember& faction : EnumTableOf<Faction>().members) {
        // Only the rarity of value 0 is left out; factions are taken as they come, 0 included.
        if (rarity.value == 0) continue;
        const std::string id = WildcardId::Of(static_cast<Rarity>(rarity.value), static_cast<Faction>(faction.value));
        const std::string* const spend = texts.Find(WildcardId::SpendDescriptionKey(id));
        // The spend text must exist and keep its {number} placeholder; the header just has to be
        // known.
        EXPECT_TRUE(spend && spend->find("{number}") != spend->npos) << language << ' ' << id;
        EXPECT_TRUE(texts.IsKnown(WildcardId::ChooseCardHeaderKey(id))) << language << ' ' << id;
      }
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
