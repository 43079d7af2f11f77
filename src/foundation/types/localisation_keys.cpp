/*
 * Maps currencies, rarities and kinds of customisation to the keys of their names. Each table is
 * built on the first call and then shared, so the references stay valid.
 */
#include "foundation/types/localisation_keys.h"

#include "foundation/types/constants.h"

namespace OrvikGames::Tamsic {

// Energy, kills and the matchmaker rating have no entry, so a lookup may find nothing.
const OrderedMap<std::string, std::string>& ConvertIdToLocalisationKey::Currencies() {
  using namespace CurrencyIds;
  static const OrderedMap<std::string, std::string> keys = {
      {coins, "CURRENCY_COINS"}, {gems, "CURRENCY_GEMS"}, {xp, "CURRENCY_XP"}};
  return keys;
}

// The method hides the enum of the same name, hence Tamsic::Rarity in the body. Invalid has no
// entry.
const OrderedMap<Rarity, std::string>& ConvertIdToLocalisationKey::Rarity() {
  using enum Tamsic::Rarity;
  static const OrderedMap<Tamsic::Rarity, std::string> keys = {
      {Common, "RARITY_COMMON"}, {Rare, "RARITY_RARE"}, {Epic, "RARITY_EPIC"}, {Legendary, "RARITY_LEGENDARY"}};
  return keys;
}

// Title breaks the pattern with CUSTOMISATION_PLAYER_TITLE, so keys cannot be derived from the
// names.
const OrderedMap<CustomisationType, std::string>& ConvertIdToLocalisationKey::Customisation() {
  using enum CustomisationType;
  static const OrderedMap<CustomisationType, std::string> keys = {
      {Avatar, "CUSTOMISATION_AVATAR"},          {Banner, "CUSTOMISATION_BANNER"},
      {Border, "CUSTOMISATION_BORDER"},          {Title, "CUSTOMISATION_PLAYER_TITLE"},
      {CardSleeve, "CUSTOMISATION_CARD_SLEEVE"}, {WarlordFrame, "CUSTOMISATION_WARLORD_FRAME"}};
  return keys;
}

}  // namespace OrvikGames::Tamsic
