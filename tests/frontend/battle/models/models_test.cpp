/*
 * Checks how the state sent by the server and the card data become the models that the views show,
 * and how damage is added up. In the fixture, Team wraps a copy of a state into a BattleModel and
 * gives it to the builder. That builder lives as long as the test, so a second call meets what it
 * has kept from the first, on which the test of reused models relies.
 */
#include <gmock/gmock.h>

#include "frontend/battle/models/attack_damage.h"
#include "frontend/battle/models/battle_model_builder.h"
#include "support/two_teams.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Field;
using testing::IsNull;
using testing::Pointee;
using enum AttackType;

CardData Cards() {
  CardData cards;
  cards.traits["TR_2_RALLY"] = {.title = "Rally", .effect_id = "rally"};
  cards.traits["OMEN"] = {.title = "Omen", .description = "Bad news."};
  // The overlay has another name than the effect, so a test can tell a looked-up value from a
  // copied key.
  cards.status_effects["burning"] = {.overlay_id = "poisoned"};
  return cards;
}

struct ModelsTest : testing::Test {
  ModelsTest() { builder.SetCardData(std::make_shared<CardData>(Cards())); }

  // The parameter around brings the settings of a preview. The state is copied, so a test may
  // change its own and ask again.
  Shared<const TeamModel> Team(const BattleState& state, int index, const BattleModel& around = {}) {
    BattleModel model = around;
    model.battle_state = std::make_shared<BattleState>(state);
    return builder.TeamFromModel(model, index, nullptr);
  }

  BattleModelBuilder builder;
};

TEST(TraitModelTest, WhatTheCardsDoNotTellFollowsFromTheId) {
  const CardData cards = Cards();
  const struct {
    const char *id, *effect_id, *mesh_id, *level;
  } cases[] = {{"TR_2_RALLY", "rally", "LEVEL_2", "2"},
               {"TR_1_NEW", "TR_1_NEW", "LEVEL_1", "1"},
               {"strange", "strange", "LEVEL_0", ""}};
  for (const auto& [id, effect_id, mesh_id, level] : cases) {
    const TraitModel trait(id, cards);
    EXPECT_THAT(trait, AllOf(Field(&TraitModel::asset_id, id), Field(&TraitModel::effect_id, effect_id),
                             Field(&TraitModel::mesh_id, mesh_id)));
    EXPECT_EQ(trait.Level(), level);
  }
}

TEST_F(ModelsTest, ATeamHasItsCardsInTheirPlaces) {
  const Shared<const TeamModel> team = Team(TwoTeams(), 0);
  EXPECT_EQ(team->name, "Mara");
  EXPECT_TRUE(team->IsPlayerTeam() && team->has_initiative);
  const auto is = [](const char* uid) { return Pointee(Field(&CardModel::uid, uid)); };
  EXPECT_THAT(team->warlord, is("a0"));
  EXPECT_THAT(team->hand, ElementsAre(is("a0")));
  // The position in the list is the place on the board, so an empty place stays as null.
  EXPECT_THAT(team->active_cards, ElementsAre(is("a1"), IsNull(), is("a2")));
  EXPECT_EQ(team->num_cards_in_deck, 1);  // the warlord; the other two are on the board
  EXPECT_EQ(team->strikes.has_value() || team->tokens.has_value() || team->input_deadline.has_value(), false);
  // A team index beyond the teams, as in a state without any, gives null and not an empty team.
  EXPECT_EQ(Team(TwoTeams(), 2), nullptr);
  EXPECT_EQ(Team({}, 0), nullptr);
}

TEST_F(ModelsTest, WhatTheServerGetsWrongIsLeftOutOrEmpty) {
  BattleState state = TwoTeams();
  // Entries are positions in the deck. 7 and -3 lie outside it and become empty places, while 1
  // still gets a model although its id is unknown to the card data.
  state.teams[0].active_cards = {7, 1, -3};
  state.teams[0].player_deck[1].id = "UNKNOWN";
  const Shared<const TeamModel> team = Team(state, 0);
  EXPECT_THAT(team->active_cards, ElementsAre(IsNull(), Pointee(Field(&CardModel::wounds, 9)), IsNull()));
}

TEST_F(ModelsTest, StatusEffectsTellTheirOverlaysAndFillTheTextsOfTraits) {
  BattleState state = TwoTeams();
  CharacterState& card = state.teams[0].player_deck[1];
  card.status_effects["burning"] = {true, 3, "TR_2_RALLY", {{"Amount", "3"}}};
  card.status_effects["novel"] = {true};
  // This effect is not active, so it is missing from the two counted below. Its parameters are
  // kept all the same, for the text of its trait.
  card.status_effects["afraid"] = {false, {}, "TR_1_FEAR", {{"Amount", "1"}}};
  const CardModel& model = *Team(state, 0)->active_cards[0];
  EXPECT_EQ(model.status_effects.size(), 2u);
  EXPECT_EQ(model.status_effects.Find("burning")->overlay_id, StatusEffect::poisoned);
  // The card data has no entry for this effect. It stays in the list with an invalid overlay.
  EXPECT_EQ(model.status_effects.Find("novel")->overlay_id, StatusEffect::invalid);
  EXPECT_EQ(*model.trait_description_params.Find("TR_1_FEAR")->Find("Amount"), "1");
}

TEST_F(ModelsTest, OnlyCardsThatWouldStrikeShowTheirDirectionWhileAnAttackIsPreviewed) {
  const BattleModel preview = {.current_attack_type = Melee, .is_previewing_attack = true};
  EXPECT_EQ(Team(TwoTeams(), 0, preview)->active_cards[0]->attack_direction, CardAttackDirection::Upwards);
  EXPECT_EQ(Team(TwoTeams(), 1, preview)->active_cards[0]->attack_direction, CardAttackDirection::Downwards);
  // The cards attack in another way than the one previewed, so no direction shows.
  const BattleModel other = {.current_attack_type = Psychic, .is_previewing_attack = true};
  EXPECT_EQ(Team(TwoTeams(), 0, other)->active_cards[0]->attack_direction, CardAttackDirection::None);
}

TEST_F(ModelsTest, ACardInWhichNothingHasChangedKeepsItsModel) {
  BattleState state = TwoTeams();
  const Shared<const TeamModel> before = Team(state, 0);
  // Changes the card in the first place of the board. Its model must be new, while the untouched
  // warlord keeps the very same object.
  state.teams[0].player_deck[1].wounds->value = 4;
  const Shared<const TeamModel> after = Team(state, 0);
  EXPECT_EQ(before->warlord, after->warlord);
  EXPECT_NE(before->active_cards[0], after->active_cards[0]);
  EXPECT_EQ(after->active_cards[0]->wounds, 4);
  // The initiative is no part of the warlord's own state, yet its change must give him a new model
  // as well.
  state.initiative_team = 1;
  EXPECT_NE(Team(state, 0)->warlord, after->warlord);
}

TEST_F(ModelsTest, SkullsAreForCardsOfTheirOwnInBattlesThatCountThem) {
  BattleState state = TwoTeams();
  EXPECT_FALSE(DoesSpawnKillSkulls(state, GameMode::Campaign));
  EXPECT_TRUE(DoesSpawnKillSkulls(state, GameMode::War));
  // The context is copied, changed and put back as a new object, so whoever shares the old one is
  // not affected.
  BattleContext context = *state.battle_context;
  context.spawn_kill_skulls = false;
  state.battle_context = std::make_shared<BattleContext>(context);
  EXPECT_FALSE(DoesSpawnKillSkulls(state, GameMode::War));
  // An index without a team gives the invalid faction.
  EXPECT_EQ(GetEnemyFaction(state, 1), Faction::Vharn);
  EXPECT_EQ(GetEnemyFaction(state, 5), Faction::Invalid);
}

TEST(AttackDamageTest, OnlyThoseWhoStandCountAndMultipliersRoundUp) {
  const DamageInfo total = CalculateTotalDamage(TwoTeams(), 0, Melee);
  EXPECT_EQ(total.damage, 10);  // the other card is defeated
  EXPECT_EQ(total.damage_with_multipliers_applied, 11);
  // 1.1 * 7 = 7.7 becomes 8, and 1.25 * 10 = 12.5 becomes 13.
  EXPECT_EQ(ApplyMultiplier(1.1f, 7), 8);
  EXPECT_EQ(ApplyMultiplier(1.25f, 10), 13);
  EXPECT_EQ(CalculateTotalDamage(TwoTeams(), 4, Melee).damage, 0);
  EXPECT_EQ(BattleHelper::GetMultiplier(0.5f).boost_state, BoostState::Nerfed);
  // The value to display is the distance from 1, at most 1: 1.5 gives 0.5, and 3 gives 1 instead
  // of 2.
  EXPECT_EQ(BattleHelper::GetMultiplier(1.5f).display_value, 0.5f);
  EXPECT_EQ(BattleHelper::GetMultiplier(3).display_value, 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
