/*
 * Checks two small lookups: drop odds by rarity, and the localisation keys of currencies,
 * customisations and rarities.
 */
#include "foundation/types/drop_odds.h"
#include "foundation/types/localisation_keys.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(DropOdds, GiveTheDefaultForWhatTheyLack) {
  const DropOdds::Map odds = DropOdds::Create(60, 30, 8, 2);
  EXPECT_EQ(odds.begin()->GetKey(), Rarity::Common);
  // Create takes the odds from Common upwards, so Epic has the third, 8. The default, -1, is given
  // for a rarity without odds and also for a null map.
  EXPECT_EQ(DropOdds::GetDropOddsForRarityOrDefault(&odds, Rarity::Epic, -1), 8);
  EXPECT_EQ(DropOdds::GetDropOddsForRarityOrDefault(&odds, Rarity::Invalid, -1), -1);
  EXPECT_EQ(DropOdds::GetDropOddsForRarityOrDefault(nullptr, Rarity::Epic, -1), -1);
}

TEST(LocalisationKeys, ExistOnlyForWhatIsEverNamed) {
  EXPECT_EQ(ConvertIdToLocalisationKey::Currencies().ValueOr("GM", ""), "CURRENCY_GEMS");
  EXPECT_EQ(ConvertIdToLocalisationKey::Customisation().ValueOr(CustomisationType::Title, ""),
            "CUSTOMISATION_PLAYER_TITLE");
  // An id that has no key is absent from the map and not mapped to an empty text.
  EXPECT_FALSE(ConvertIdToLocalisationKey::Currencies().Contains("KL"));
  EXPECT_FALSE(ConvertIdToLocalisationKey::Rarity().Contains(Rarity::Invalid));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
