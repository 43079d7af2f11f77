/*
 * Tests the rules of a battle, from whole battles between random decks down to single blows with
 * known numbers. The long tests let battles play themselves and check what must hold between any
 * two neighbouring states, while the duels deploy fixed cards by hand and compare exact losses.
 * Others cover prompts that run out of time, a side that goes easy, and replaying a battle from
 * its setup and moves. Fixed seeds and given times make each run repeat the last.
 */
#include "server/battle/battle.h"

#include <set>

#include <gmock/gmock.h>

#include "engine/random/random.h"
#include "support/battles.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsSupersetOf;
using enum AttackType;
using Kind = BattleMove::Kind;

// Puts a warlord first, since the battle is lost with card 0, then removes the other warlords so
// that the deck has just one.
BattleSide RandomSide(Random& random) {
  std::vector<std::string> ids = World::CardsOf(Faction::Invalid);
  random.Shuffle(ids);
  const auto is_warlord = [](const std::string& id) { return World::Card(id).warlord; };
  BattleSide side = {.deck = {{*std::ranges::find_if(ids, is_warlord), random.Whole(0, 12)}}};
  std::erase_if(ids, is_warlord);
  // The index counts down to 1, so no card is taken twice, and more than "count" cards must be
  // left in the list.
  for (int count = random.Whole(0, 10); count > 0; --count) side.deck.push_back({ids[count], random.Whole(0, 12)});
  return side;
}

// A screen plays the difference between two states, and relies on this.
void ExpectShowable(const BattleState& before, const BattleState& after, std::set<std::string>& seen) {
  for (int index = 0; index < 2; ++index) {
    const TeamState &was = before.teams[index], &team = after.teams[index];
    ASSERT_EQ(team.active_cards.size(), 3u);
    for (int card = 0; card < std::ssize(team.player_deck); ++card) {
      const CharacterState& state = team.player_deck[card];
      // Slots hold places in the deck, so counting a card's place tells whether it is on the
      // board.
      const bool stood = std::ranges::count(was.active_cards, card),
                 stands = std::ranges::count(team.active_cards, card);
      ASSERT_TRUE(state.wounds->value >= 0 && state.wounds->value <= state.wounds->base_value);
      // Falling and leaving are two steps: a card may be gone from the board only if it had no
      // wounds left in the state before.
      ASSERT_TRUE(!stood || stands || was.player_deck[card].wounds->value == 0) << "it leaves only when seen to fall";
      // A new id means that the card attacked in this very step. It must then be on the board
      // before and after, be alive, and have used the attack that was chosen.
      if (!HaveSameId(state.last_attack, was.player_deck[card].last_attack)) {
        ASSERT_TRUE(stood && stands && state.wounds->value > 0);
        ASSERT_EQ(state.last_attack->type, after.move_selected->attack);
        if (state.last_attack->attack_visual_id) seen.insert(state.last_attack->attack_visual_id->trait_id);
      }
      if (state.last_ready) seen.insert(state.last_ready->amount > 0 ? "buff" : "nerf");
      // The two ids are joined, so an effect that has only one of them is recorded under that one.
      if (const auto& effect = state.active_effect) seen.insert(effect->trait_id + effect->token_id);
      for (const auto& [id, status] : state.status_effects) seen.insert(id);
    }
  }
}

TEST(BattleTest, AnyTwoDecksComeToAnEndInStepsThatCanBeShownAndNeitherSeatIsBetter) {
  Random random(3);
  std::set<std::string> seen;
  int wins = 0;
  for (int seed = 0; seed < 120; ++seed) {
    const BattleSide side = RandomSide(random);
    // Every second battle gives both teams the same side, so that only the seat can make a
    // difference.
    const bool is_mirrored = seed % 2;
    const std::vector<BattleState> history = RecordBattle({seed, {side, is_mirrored ? side : RandomSide(random)}});
    for (std::size_t step = 1; step < history.size(); ++step) {
      // A fatal failure inside the helper ends just the helper; this ends the test too.
      ASSERT_NO_FATAL_FAILURE(ExpectShowable(history[step - 1], history[step], seen)) << seed << ", step " << step;
    }
    const BattleEndState& end = *history.back().battle_end;
    EXPECT_TRUE(end.teams[1 - end.winning_team].cards[0].dead);
    wins += is_mirrored && end.winning_team == 0;
  }
  // Of the 120 battles 60 are mirrored, so fair seats give team 0 about 30 wins, and 20 to 40 are
  // accepted.
  EXPECT_NEAR(wins, 30, 10);
  // Needs enough battles for each effect to turn up, so a change to the seed, the count or the
  // cards can make this fail.
  for (const auto& [id, status] : World::Cards().status_effects) EXPECT_TRUE(seen.contains(id)) << id;
  for (const World::FactionLore& lore : World::Factions())
    EXPECT_TRUE(seen.contains(World::IdFor("WL_", lore.faction)));
  EXPECT_THAT(
      seen, IsSupersetOf({"TOKEN_OMEN", "TR_0_CHARGE", "TR_0_MEND", "TR_0_VOLLEY", "TR_0_MIND_SPIKE", "buff", "nerf"}));
}

// Before a battle, the screen counts it up from the records of the cards.
TEST(BattleTest, TheTeamWhoseCardsHaveTheGreaterInitiativeOnAverageBegins) {
  const auto average = [](const BattleState& state, int team) {
    int sum = 0;
    for (const CharacterState& card : state.teams[team].player_deck)
      sum += (*state.character_data->Find(card.id))->initiative;
    // Whole division drops the fraction, so averages of 3.5 and 3 count as equal. In such a tie
    // either team may begin, which the comparison below allows.
    return sum / static_cast<int>(state.teams[team].player_deck.size());
  };
  Random random(5);
  for (int seed = 0; seed < 200; ++seed) {
    const BattleState state = Battle({seed, {RandomSide(random), RandomSide(random)}}).History().front();
    EXPECT_GE(average(state, state.initiative_team), average(state, 1 - state.initiative_team));
  }
  const BattleSetup setup = {1, {SideOf(Faction::Aurelan, 0), SideOf(Faction::Kessai, 0)}};
  EXPECT_EQ(Battle(setup).Now().initiative_team, 1) << "It is their rule.";
}

TEST(BattleTest, TheSameSeedAndMovesGiveTheSameBattle) {
  const auto play = [](int seed) {
    const BattleSetup setup = {seed, {SideOf(Faction::Kessai, 4), SideOf(Faction::Hivrel, 4)}, {"MOD_FOG"}, 30};
    // The setup takes a detour through JSON, so this also fails if storing it loses something that
    // matters.
    return RecordBattle(FromJsonText<BattleSetup>(ToJsonText(setup)));
  };
  EXPECT_TRUE(play(1) == play(1));
  // Without this, a battle that ignored its seed would pass.
  EXPECT_FALSE(play(1) == play(2));
}

// Both teams are played by hand. Team 0 has the initiative, and no rule that matters before a card falls.
class DuelTest : public testing::Test {
 protected:
  // The named cards follow the leader in the deck and so have places 1 to 3, which both teams then
  // deploy. Three names are needed for each team. The level is for these cards, not for the
  // leaders.
  void Deploy(std::initializer_list<std::string_view> own, std::initializer_list<std::string_view> enemy, int level = 0,
              std::vector<std::string> modifiers = {}) {
    BattleSetup setup = {1, {SideWith({"Sahri Swiftsail"}), SideWith({"Jarl Skorrin"})}, modifiers};
    for (int team = 0; const auto& names : {own, enemy}) {
      for (const CardOverride& card : SideWith(names, level).deck) setup.sides[team].deck.push_back(card);
      ++team;
    }
    battle_.emplace(setup);
    for (const int team : {0, 1}) battle_->Play({Kind::Deploy, team, {}, {1, 2, 3}});
  }

  // Skips the leader at place 0. It goes by the deck, not by the board, so a fallen card can still
  // be looked up by the slot it began in.
  const CharacterState& CardAt(int team, int slot) const { return battle_->Now().teams[team].player_deck[slot + 1]; }
  std::vector<int> Losses(int team) const {
    std::vector<int> losses;
    for (const int slot : {0, 1, 2})
      losses.push_back(CardAt(team, slot).wounds->base_value - CardAt(team, slot).wounds->value);
    return losses;
  }
  std::string Multipliers(int team) const { return ToJsonText(battle_->Now().teams[team].attack_multipliers); }

  // Empty until Deploy is called, which therefore has to come first in each test.
  std::optional<Battle> battle_;
};

TEST_F(DuelTest, TheChooserStrikesFirstAndOnlySurvivorsAnswer) {
  Deploy({"Bellowing Toad", "Dawn Squire", "Lantern Archer"}, {"Skitterling", "Cinder Whelp", "Roof Bearer"});
  battle_->Play({Kind::Attack, 0, Melee});
  EXPECT_THAT(Losses(1), ElementsAre(22, 14, 6));
  // The first enemy card fell to the blow and dealt no damage, hence the 0. The two that are left
  // answer with 2 more each.
  EXPECT_THAT(Losses(0), ElementsAre(0, 12 + 2, 14 + 2)) << "the others are fed by the ashes of the first";
  EXPECT_THAT(battle_->Now().teams[1].active_cards, ElementsAre(-1, 2, 3));
  EXPECT_EQ(battle_->Now().input_required->type, "pick_cards");
  EXPECT_EQ(battle_->Now().initiative_team, 1);
}

TEST_F(DuelTest, WhatIsNotChosenGrowsAndCardsWithoutTheAttackReadyThemselves) {
  Deploy({"Gilded Bulwark", "Lantern Archer", "Noon Cantor"}, {"Roof Bearer", "Moss Back", "Lid Bearer"});
  battle_->Play({Kind::Attack, 0, Psychic});
  // The chosen attack stays at 1 and the others gain a quarter for being left alone. Melee has
  // another quarter on top of that.
  EXPECT_EQ(Multipliers(0), R"({"Melee":1.5,"Ranged":1.25,"Psychic":1})");
  EXPECT_EQ(Multipliers(1), R"({"Melee":1,"Ranged":0.75,"Psychic":1})");
  EXPECT_THAT(battle_->Now().end_of_turn_boost->attack_types, ElementsAre(Melee, Ranged));

  battle_->Play({Kind::Attack, 1, Melee});
  const std::vector<int> before = Losses(1);
  EXPECT_EQ(before[0], 13) << "an answer has no multiplier";
  battle_->Play({Kind::Attack, 0, Melee});
  // The same blow as the 13 above, now with the multiplier of 1.5: that makes 19.5, and 20 are
  // lost.
  EXPECT_EQ(Losses(1)[0] - before[0], 20);
  // Melee was used and drops from 1.5 to 1, while the other two have grown by a quarter once more.
  EXPECT_EQ(Multipliers(0), R"({"Melee":1,"Ranged":1.5,"Psychic":1.25})");
}

TEST_F(DuelTest, TraitsDoWhatTheirDescriptionsSay) {
  // At the first level each has its trait: Charge, Volley, Venom; then Shield, Challenge, Dread.
  Deploy({"Dawn Squire", "Rampart Arbalest", "Rib Archer"}, {"Gate Sergeant", "Roof Bearer", "Smoke Reader"}, 1,
         {"MOD_FOG"});
  EXPECT_EQ(CardAt(1, 0).status_effects.Find("shielded")->counter, 8 - 6);
  // Whole numbers, multiplied before they are divided: 12 / 4 is 3, 63 / 4 is 15 and 54 / 4 is 13.
  const std::vector<int> shots = {4 * 3 / 4, 21 * 3 / 4, (21 - 3) * 3 / 4};
  for (const int slot : {0, 1, 2}) EXPECT_EQ(CardAt(0, slot).ranged->value, shots[slot]);

  battle_->Play({Kind::Attack, 0, Ranged});
  // Each enemy card loses 3 apart from the shots, less the 2 that the shield still holds in the
  // first slot. The shots all go to the middle: 1 + 15 + 11 + 3 makes 30.
  EXPECT_THAT(Losses(1), ElementsAre(3 - 2, (shots[0] - 2) + shots[1] + (shots[2] - 2) + 3, 3));
  EXPECT_TRUE(CardAt(1, 1).status_effects.Contains("poisoned"));
  EXPECT_FALSE(CardAt(1, 0).status_effects.Contains("shielded"));
}

TEST_F(DuelTest, AMoveThatIsNotAllowedChangesNothing) {
  Deploy({"Bellowing Toad", "Moss Back", "Lid Bearer"}, {"Skitterling", "Moss Back", "Roof Bearer"});
  const auto expect_refused = [&](const std::vector<BattleMove>& moves) {
    // An equal number of steps shows that a refused move left nothing in the history.
    const std::size_t steps = battle_->History().size();
    for (const BattleMove& move : moves) EXPECT_THROW(battle_->Play(move), IllegalMove) << ToJsonText(move);
    EXPECT_EQ(battle_->History().size(), steps);
  };
  // In turn: the wrong team, an attack that is not on offer, a value outside the enumeration, and
  // a deployment while an attack is asked for.
  expect_refused({{Kind::Attack, 1, Melee},
                  {Kind::Attack, 0, Psychic},
                  {Kind::Attack, 0, AttackType{9}},
                  {Kind::Deploy, 0, {}, {1, 2, 3}}});
  battle_->Play({Kind::Attack, 0, Melee});

  expect_refused({{Kind::Attack, 1, Melee}});
  // Card 1 has fallen, and only card 0 can take its place. Refused are a slot left empty, the
  // fallen card, a card used twice, a standing card taken away, too few or too many slots, and a
  // card that is not in the deck.
  for (const std::vector<int>& cards :
       {std::vector{-1, 2, 3}, {1, 2, 3}, {0, 0, 3}, {0, -1, 3}, {0, 2}, {0, 2, 3, -1}, {99, 2, 3}}) {
    expect_refused({{Kind::Deploy, 1, {}, cards}});
  }
  // Cards that stand may change their slots while the free one is filled.
  battle_->Play({Kind::Deploy, 1, {}, {2, 0, 3}});
  battle_->Play({Kind::Concede, 0});
  EXPECT_EQ(battle_->Now().battle_end->winning_team, 1);
  expect_refused({{Kind::Concede, 1}});
}

TEST(BattleTest, APromptThatRunsOutIsAnsweredForThePlayerAndTheThirdLosesTheBattle) {
  const Instant start = Instant::FromUnixSeconds(1'800'000'000);
  for (const int loser : {0, 1}) {
    Battle battle({1, {SideOf(Faction::Delvar, 9), SideOf(Faction::Delvar, 9)}, {}, 30, start});
    for (int strikes = 1; strikes <= 3; ++strikes) {
      while (battle.Now().input_required->team_index != loser) {
        BattleMove answer = AdviceFor(battle);
        // Each round has its own ten minutes, so the prompt can be traced to the moment of the
        // last move.
        answer.at = start + 10min * (strikes - 1);
        battle.Play(answer);
      }
      const InputRequired prompt = *battle.Now().input_required;
      // In the first round the deadline lies at least 30 seconds after the start, and before the
      // ten minutes at which the time-out is sent.
      EXPECT_GE(prompt.deadline, (start + 10min * (strikes - 1) + 30s).UnixSeconds());
      EXPECT_LT(prompt.deadline, (start + 10min * strikes).UnixSeconds());
      battle.Play({.kind = Kind::TimeOut, .team = loser, .at = start + 10min * strikes});
      EXPECT_EQ(battle.Now().teams[loser].strikes, strikes);
      // Someone must stand on the board after a time-out, even if the prompt was for a deployment.
      EXPECT_THAT(battle.Now().teams[loser].active_cards, testing::Contains(testing::Ge(0)));
    }
    EXPECT_EQ(battle.Now().battle_end->winning_team, 1 - loser);
  }
}

TEST(BattleTest, WhoeverGoesEasyKeepsBackHisBestAttackIfThereIsAnother) {
  BattleSetup setup = {1, {SideOf(Faction::Vharn, 0), SideOf(Faction::Grukk, 0)}};
  setup.sides[1].goes_easy = true;
  Battle battle(setup);
  int kept_back = 0;
  while (!battle.Now().battle_end) {
    const BattleMove best = AdviceFor(battle), answer = battle.Answer();
    const Json& choice = battle.Now().input_required->payload;
    // The kind is checked first, as the payload can be read this way only when an attack is asked
    // for.
    const bool can_choose =
        best.kind == Kind::Attack && FromJson<PickMoveInputPayload>(choice).available_attacks.size() > 1;
    // Only team 1 goes easy, and only with a second attack to turn to; otherwise the answer is the
    // best attack.
    EXPECT_EQ(answer.attack != best.attack, answer.team == 1 && can_choose);
    kept_back += answer.attack != best.attack;
    battle.Play(answer);
  }
  // Makes sure that the rule came into play at least twice, or the loop would prove little.
  EXPECT_GT(kept_back, 1);
}

TEST(BattleTest, ARecordWithoutTheAnswersOfOneTeamIsTheSameBattle) {
  const BattleSetup setup = {1, {SideOf(Faction::Vharn, 5), SideOf(Faction::Grukk, 5)}};
  Battle battle(setup);
  std::vector<BattleMove> moves;
  while (!battle.Now().battle_end) battle.Play(moves.emplace_back(AdviceFor(battle)));
  EXPECT_TRUE(Battle(setup, moves).History() == battle.History());
  // Its last move must be of the other team, or the battle is not over yet.
  const int last = moves.back().team;
  std::erase_if(moves, [&](const BattleMove& move) { return move.team != last; });
  // The battle has to fill in the missing answers itself. They come out the same because the
  // recorded ones were taken from the same advice.
  EXPECT_TRUE(Battle(setup, moves).History() == battle.History());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
