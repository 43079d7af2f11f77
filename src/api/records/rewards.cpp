/*
 * Maps reward and leaderboard prize records to the keys of their data format. The Describe
 * functions pair a key with a member or a constant, and the prize types build on one another
 * through Inherit.
 */
#include "api/records/rewards.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<RewardType>& names) {
  using enum RewardType;
  // The strings belong to the data format, so a constant can be renamed as long as its string
  // stays.
  names(None, "None")(Currency, "Currency")(Character, "Character")(Pack, "Pack")(Avatar, "Avatar")(Banner, "Banner");
  names(Border, "Border")(Title, "Title")(CharacterTable, "CharacterTable")(CurrencyTable, "CurrencyTable");
  names(CardSleeve, "CardSleeve")(WarlordFrame, "WarlordFrame")(Battlepass, "Battlepass")(Wildcard, "Wildcard");
  names.WrittenByName();
}

void Reward::Describe(Fields<Reward>& fields) {
  fields("type", &Reward::type)("id", &Reward::id)("count", &Reward::count)("title", &Reward::title);
}

void LeaderboardBracketData::Describe(Fields<LeaderboardBracketData>& fields) {
  using Self = LeaderboardBracketData;
  fields("percentageMin", &Self::percentage_min)("percentageMax", &Self::percentage_max);
  fields("positionMin", &Self::position_min)("positionMax", &Self::position_max);
}

void LeaderboardPrize::Describe(Fields<LeaderboardPrize>& fields) {
  using Self = LeaderboardPrize;
  fields.Inherit<LeaderboardBracketData>();
  fields("type", &Self::type)("id", &Self::id)("count", &Self::count);
}

void Prize::Describe(Fields<Prize>& fields) {
  // Through two levels of Inherit, a Prize takes the bracket's four fields and the type, id and
  // count of LeaderboardPrize before its own five.
  fields.Inherit<LeaderboardPrize>();
  fields("cardId", &Prize::card_id)("cardAmount", &Prize::card_amount)("gems", &Prize::gems)("coins", &Prize::coins);
  fields("pack", &Prize::pack);
}

}  // namespace OrvikGames::Tamsic
