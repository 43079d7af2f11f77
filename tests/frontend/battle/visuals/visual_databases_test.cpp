/*
 * Checks how a visual table finds its entries, first on a table filled by hand and then on the
 * tables that the game loads as assets. The asset tests compare ids with the cards and enums of
 * the game, and put copies of the templates on a card to see that their animators reach the
 * expected states. A lookup gives a default entry when an id is unknown, so finding something
 * proves little until its id is compared.
 */
#include "frontend/battle/visuals/visual_databases.h"

#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "frontend/battle/visuals/install.h"
#include "frontend/battle/visuals/line_effect_definition.h"
#include "server/world/cards.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

TEST(VisualDatabasesTest, TheFirstEntryOfAnIdCountsAndWhatHasNoneGetsTheDefault) {
  TokenVisualDatabase tokens;
  tokens.default_visual_config.line_delay = 9;
  EXPECT_EQ(tokens.Get("omen").line_delay, 9);
  for (const auto& [id, delay] : {std::pair("Omen", 1.f), {"omen", 2.f}, {"omen", 3.f}}) {
    tokens.configs.push_back({.id = id, .line_delay = delay});
  }
  // Of the two entries for "omen" the first wins, with 2 and not 3. Ids are compared with their
  // case, so "OMEN" falls back to the default of 9.
  EXPECT_EQ(tokens.Get("omen").line_delay, 2);
  EXPECT_EQ(tokens.Get("OMEN").line_delay, 9);
  EXPECT_THAT(tokens.Ids(), ElementsAre("Omen", "omen", "omen"));
}

class BattleTablesTest : public StageTest {
 protected:
  BattleTablesTest() { install_ = InstallBattleVisuals; }

  template <class Table>
  const Table& Read(std::string_view name) {
    return *Get<Assets>().Get<Table>(Format("tables/{0}", name));
  }
};

TEST_F(BattleTablesTest, KnowWhatTheTraitsOfTheGameLookLike) {
  const auto& traits = Read<TraitVisualDatabase>("traitVisuals");
  for (const auto& [id, trait] : World::Cards().traits) {
    if (trait.group_id.empty()) continue;
    // An unknown id would give the default entry, whose id is a different one, so this shows that
    // the trait has an entry of its own.
    EXPECT_EQ(traits.Get(trait.effect_id).id, trait.effect_id) << id;
  }
  EXPECT_TRUE(traits.Get("of tomorrow").line_effect);
  EXPECT_TRUE(Read<TokenVisualDatabase>("tokenVisuals").Get(World::omen_trait).line_effect);
  EXPECT_FALSE(Read<StatusEffectVisualDatabase>("statusEffectVisuals").Get(StatusEffect::poisoned).line_effect);
  Read<AttackBarEffectVisualDatabase>("attackBarEffectVisuals");
  Read<BattleEffectVisualDatabase>("battleEffectVisuals");
}

TEST_F(BattleTablesTest, EachStatusEffectHasAnOverlayThatComesActsAndGoes) {
  const auto& effects = Read<StatusEffectVisualDatabase>("statusEffectVisuals");
  Show("<object name='card'/>");
  // The loop includes the invalid effect, which needs an entry and an overlay too. It relies on
  // the values running from 0 up to invalid without gaps.
  for (int i = 0; i <= static_cast<int>(StatusEffect::invalid); ++i) {
    const auto effect = static_cast<StatusEffect>(i);
    SCOPED_TRACE(NameOf(effect));
    const StatusEffectVisualConfig& config = effects.Get(effect);
    EXPECT_EQ(config.id, effect);
    ASSERT_TRUE(config.overlay);
    SceneObject& overlay = Object("card").AddCopy(*config.overlay);
    Animator& animator = *overlay.GetComponent<Animator>();
    EXPECT_EQ(animator.StateName(), "Show");
    // Each trigger leads to the state of the same name. After the last one the overlay has 300 ms
    // to switch itself off.
    for (const auto* const trigger : {"Activated", "TraitEnd"}) {
      animator.SetTrigger(trigger);
      Client().Step();
      EXPECT_EQ(animator.StateName(), trigger);
    }
    Client().StepFor(300ms);
    EXPECT_FALSE(overlay.IsActive());
    overlay.Destroy();
  }
}

TEST_F(BattleTablesTest, WhatIsSeenOnceHasAnEnd) {
  std::vector<Shared<const Template>> moments;
  for (const TraitVisualConfig& trait : Read<TraitVisualDatabase>("traitVisuals").configs) {
    moments.insert(moments.end(), {trait.overlay, trait.target_effect});
  }
  for (const TokenVisualConfig& token : Read<TokenVisualDatabase>("tokenVisuals").configs) {
    moments.push_back(token.token_icon_effect_template);
  }
  Show("<object name='card'/>");
  for (const Shared<const Template>& moment : moments) {
    if (!moment) continue;
    Animator& animator = *Object("card").AddCopy(*moment).GetComponent<Animator>();
    EXPECT_TRUE(animator.Play("Animate"));
    EXPECT_GT(animator.StateLength(), 0);
    // A looping clip would never be over, and the effect would stay on the card.
    EXPECT_FALSE(animator.StateClip()->loop);
  }
}

TEST_F(BattleTablesTest, EachAttackHasAColour) {
  const auto& colours = Read<UIColourMapping>("battleColours");
  EXPECT_EQ(colours.GetAttackTypeColor(AttackType::Melee), colours.melee_colour);
  EXPECT_EQ(colours.GetAttackTypeColor(AttackType::Ranged), colours.ranged_colour);
  EXPECT_EQ(colours.GetAttackTypeColor(AttackType::Psychic), colours.psychic_colour);
  EXPECT_EQ(colours.GetAttackTypeColor(AttackType::Invalid), Colour());
  // Without this, a table whose colours had all been left at the same value would pass.
  EXPECT_NE(colours.melee_colour, colours.ranged_colour);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
