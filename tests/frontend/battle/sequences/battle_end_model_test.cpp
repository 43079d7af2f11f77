/*
 * Checks the models behind the end of a battle and a warlord's speech, without a stage. A
 * BattleEndSequenceModel is built from the end state, the character records and the indices of the
 * player's team and the enemy's; it looks the cards up in the records and sorts them. Written
 * turns such a list into one line, so order and marks are compared together.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/connection/state/battle_end_state.h"
#include "frontend/battle/sequences/battle_end_sequence_model.h"
#include "frontend/battle/sequences/warlord_intro_model.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Cards = std::vector<CardEnd>;

Characters Records() {
  Characters records;
  for (const char* const id : {"A", "B", "C", "W"}) {
    // One side has to be a std::string, or two pointers would be compared and not the letters.
    records[id] = std::make_shared<Character>(Character{.id = id, .warlord = id == std::string("W")});
  }
  return records;
}

// Such as "B† A W": those that count as defeated have a mark.
std::string Written(const std::vector<BattleEndSequenceModel::BasicCardData>& cards) {
  std::string all;
  for (const auto& card : cards) all += (all.empty() ? "" : " ") + card.id + (card.defeated ? "†" : "");
  return all;
}

TEST(BattleEndModelTest, TheEnemysCardsComeDefeatedOnesFirstAndTheWarlordLast) {
  // A won battle marks all enemies as defeated, whatever their own flags say: in the first row
  // just W has one, yet all four are marked. In a lost battle the flags decide. Within each group
  // the ids are in order. The counts leave the warlord out, so the third row has 3 bodyguards and
  // 2 defeated. A card without a record is dropped, as in the fourth row.
  const struct {
    int winner;
    Cards enemies;
    std::string cards;
    int bodyguards, defeated;
  } cases[] = {
      {0, {{"W", true}, {"C"}, {"A"}, {"B"}}, "A† B† C† W†", 3, 3},
      {0, {{"W"}}, "W†", 0, 0},
      {1, {{"W"}, {"C", true}, {"A"}, {"B", true}}, "B† C† A W", 3, 2},
      {1, {{"W", true}, {"unknown", true}, {"A"}}, "A W†", 1, 0},
      {1, {}, "", 0, 0},
  };
  for (const auto& expected : cases) {
    const BattleEndState end = {.winning_team = expected.winner, .teams = {{}, {expected.enemies}}};
    const BattleEndSequenceModel model(end, Records(), 0, 1);
    EXPECT_EQ(model.battle_won, expected.winner == 0);
    EXPECT_EQ(Written(model.cards_defeated), expected.cards);
    EXPECT_EQ(model.BodyguardCount(), expected.bodyguards) << expected.cards;
    EXPECT_EQ(model.DefeatedBodyguardCount(), expected.defeated) << expected.cards;
  }
}

TEST(BattleEndModelTest, ThePayloadTellsWhatThePlayerHasWonAndLost) {
  const BattleEndPayload payload = {
      {{.trophy_delta = 1}, {.trophy_delta = -7, .trophy_faction = Faction::Kessai, .campaign_score_delta = 40}},
      {"W", "unknown", "C", "A"}};
  // The player is team 1 here, so the second entry of the payload counts, and not the trophy of
  // the first.
  const BattleEndSequenceModel model({.payload = payload}, Records(), 1, 0);
  EXPECT_EQ(model.trophies_earned, -7);
  EXPECT_EQ(model.vp_earned, 40);
  EXPECT_EQ(model.faction, Faction::Kessai);
  // Lost cards are all marked, sorted with the warlord last, and again without the unknown one.
  EXPECT_EQ(Written(model.cards_lost), "A† C† W†");

  // A server may leave out any of it.
  for (const BattleEndState& end : {BattleEndState(), BattleEndState{.payload = BattleEndPayload()}}) {
    // Neither a missing payload, an empty one nor empty records may throw; they lead to empty
    // lists and no gains.
    const BattleEndSequenceModel poor(end, {}, 1, 0);
    EXPECT_FALSE(poor.trophies_earned || poor.vp_earned);
    EXPECT_EQ(poor.faction, Faction::Invalid);
    EXPECT_THAT(poor.cards_lost, IsEmpty());
    EXPECT_THAT(poor.cards_defeated, IsEmpty());
  }
}

TEST(WarlordIntroModelTest, TakesTheWordsForTheMomentInTheLanguageOfThePlayer) {
  Character warlord = {.id = "W",
                       .name = "Brakka",
                       .faction = "Delvar",
                       .warlord_trait = "WL_DELVAR",
                       .warlord_intro = "My claim.",
                       .warlord_outro = "We dig elsewhere.",
                       .warlord_weakness = "Always last"};
  warlord.localised_warlord_outro = {{"de", "Wir graben woanders."}};
  // The flag chooses between intro and outro. German finds its own text, and English gets the
  // plain one.
  const WarlordIntroModel intro(warlord, true, "en"), outro(warlord, false, "de");
  EXPECT_THAT((std::vector{intro.asset_id, intro.name, intro.faction, intro.intro_text}),
              ElementsAre("W", "Brakka", "Delvar", "My claim."));
  EXPECT_EQ(outro.intro_text, "Wir graben woanders.");
  EXPECT_TRUE(intro.intro && !outro.intro);
  // The warlord has no strength text of his own, so a key is made from his trait. His weakness is
  // given and taken as it is.
  EXPECT_EQ(intro.strength_text, "WL_DELVAR_STRENGTH");
  EXPECT_EQ(intro.weakness_text, "Always last");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
