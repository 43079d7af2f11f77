/*
 * Pairs the values of two enums with the names they have as text.
 */
#include "startup/types/enums.h"

namespace OrvikGames::Tamsic {

// A new mode needs a pair here as well as its place in the enum.
void Describe(EnumNames<GameMode>& names) {
  names(GameMode::War, "War")(GameMode::Campaign, "Campaign")(GameMode::Ranked, "Ranked")(GameMode::Tamsic, "Tamsic");
  names(GameMode::Training, "Training")(GameMode::FriendlyPvP, "FriendlyPvP")(GameMode::TrainingCage, "TrainingCage");
}

void Describe(EnumNames<RateGameAnswer>& names) {
  using enum RateGameAnswer;
  names(Yes, "Yes")(No, "No")(Later, "Later");
}

}  // namespace OrvikGames::Tamsic
