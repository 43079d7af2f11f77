/*
 * Binds the training cage records to their data keys, from the response down through cage and
 * battle to the pieces of a battle's long description. Each level names its own members and leaves
 * nested records to their own Describe.
 */
#include "api/records/training_cages.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<TrainingCageBattleDescription::DescriptionType>& names) {
  using enum TrainingCageBattleDescription::DescriptionType;
  names(text, "text")(traitIcon, "traitIcon")(card, "card");
}

void TrainingCageBattleDescription::Describe(Fields<TrainingCageBattleDescription>& fields) {
  fields("type", &TrainingCageBattleDescription::type)("value", &TrainingCageBattleDescription::value);
}

void TrainingCageBattle::Describe(Fields<TrainingCageBattle>& fields) {
  using Self = TrainingCageBattle;
  fields("assetId", &Self::asset_id)("description", &Self::description);
  fields("battleDescriptionLong", &Self::battle_description_long)("reward", &Self::reward);
  // suggested_rank and decks are optional, so their absence can be told from a value. xp_reward
  // starts at 0, so there a missing key and a reward of zero look alike.
  fields("xpReward", &Self::xp_reward)("suggestedRank", &Self::suggested_rank)("decks", &Self::decks);
}

void TrainingCage::Describe(Fields<TrainingCage>& fields) {
  using Self = TrainingCage;
  fields("title", &Self::title)("description", &Self::description)("descriptionLong", &Self::description_long);
  fields("assetId", &Self::asset_id)("faction", &Self::faction)("battles", &Self::battles);
}

void TrainingCagesResponse::Describe(Fields<TrainingCagesResponse>& fields) {
  fields("trainingCages", &TrainingCagesResponse::training_cages);
}

}  // namespace OrvikGames::Tamsic
