/*
 * Checks how cards move, with just the visualiser of a card and no model behind it. MotionTest
 * lays six cards into slots; the slot carries the place and the scale, so a card at rest has a
 * neutral placement of its own, and a move is over when the card is back at that. Moves are
 * started as routines, stepped through the driver and measured by position, time and sound.
 * AttackEffectTest builds another table, with one card for each way to aim, and reads the effects
 * that an attack puts into the scene.
 */
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/scene/scene.h"
#include "engine/scene/stage.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/board/card_interaction_visualiser.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/visuals/i_camera_provider.h"
#include "frontend/battle/visuals/install.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class Speaker final : public IAudioService {
 public:
  // Keeps the raw ids; tests hash the name that they expect and compare the two.
  void TriggerEvent(int event_id) override { heard.push_back(event_id); }
  std::vector<int> heard;
};

// Two rows of cards without a picture.
class MotionTest : public StageTest {
 protected:
  MotionTest() {
    install_ = [this](Installation& game) {
      InstallBattleVisuals(game);
      InstallBattleBoard(game);
      game.Instance<IAudioService*>(&speaker_);
      game.Instance<ICameraProvider*>(&cameras_);
    };
  }

  void SetTable(std::string_view more = "") {
    std::string cards;
    for (const auto& [name, place] : {std::pair{"enemy0", "-1.15 0 1"},
                                      {"enemy1", "0 0 1"},
                                      {"enemy2", "1.15 0 1"},
                                      {"player0", "-1.15 0 -0.8"},
                                      {"player1", "0 0 -0.8"},
                                      {"player2", "1.15 0 -0.8"}}) {
      cards += Format(R"(<object name="{0}Slot" position="{1}" rotation="90 0 0" scale="0.0036" size="280 400">
                           <include file="battle/movingCard" name="{0}"/></object>)",
                      name, place);
    }
    Load(Format(R"(<object name="stand" position="0 8.66 -4.2" rotation="66 0 0"><object name="worldCamera">
                     <Camera fieldOfView="32" seesWorld="true"/><Animator states="clips/battle/camera"/></object></object>
                   <object name="board"><Canvas mode="World"/>{0}{1}</object>)",
                cards, more));
    // There is a camera only once the table is loaded. The frame after it brings the cards into
    // their slots, so that positions read by a test are final.
    cameras_.Set(The<Camera>("worldCamera"));
    Client().Step();
  }
  CardInteractionVisualiser& Card(std::string_view name) { return The<CardInteractionVisualiser>(name); }
  Vec3 PlaceOf(std::string_view name) { return Object(name).WorldPosition(); }

  Speaker speaker_;
  CameraProvider cameras_;
};

// How a move ends: the card lies in its place, is drawn in line with the others, and nobody waits for it any longer.
TEST_F(MotionTest, WhateverEndsAMoveTheCardLiesInItsPlaceAgain) {
  SetTable();
  const Vec3 home = PlaceOf("player0"), other = PlaceOf("player2");
  const std::vector<Vec3> target = {PlaceOf("enemy2")};
  CardInteractionVisualiser& card = Card("player0");
  // Three moves are crossed with seven ways to end them, on the same card, so whatever one pair
  // leaves behind shows up in the next.
  const std::pair<const char*, std::function<RoutineHandle()>> moves[] = {
      {"strikes", [&] { return card.ShowAttack(AttackType::Melee, target, {}); }},
      {"hops", [&] { return card.Shuffle(other, home); }},
      {"arrives", [&] { return card.ShowArrival(Rarity::Epic, false, true); }}};
  // Shared by the lambdas in `ends`. Those that start another move put it in here, so the check
  // after them is about the newest move and not the first.
  RoutineHandle move;
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"is let alone", [&] { Client().Step(5, 200ms); }},
      {"is stopped", [&] { move.Stop(); }},
      {"is hidden", [&] { Object("player0").SetActive(false), Object("player0").SetActive(true); }},
      {"is hidden with its board", [&] { Object("board").SetActive(false), Object("board").SetActive(true); }},
      {"is reset", [&] { card.ResetState(); }},
      {"has more to do", [&] { move = card.ShowAttack(AttackType::Melee, target, {}), Client().Step(10, 200ms); }},
      {"hops meanwhile", [&] { move = card.Shuffle(other, home), Client().Step(5, 200ms); }}};
  for (const auto& [move_name, begin] : moves) {
    for (const auto& [end_name, end] : ends) {
      SCOPED_TRACE(Format("{0} and {1}", move_name, end_name));
      move = begin();
      // Short enough that all three moves are still running, with the card drawn above the others.
      Client().StepFor(160ms);
      EXPECT_EQ(The<Canvas>("player0").SortingOrder(), 10);
      end();
      EXPECT_TRUE(move.HasEnded());
      // Checked without another frame: a move that is stopped, hidden or reset has to put the card
      // back right then.
      EXPECT_THAT(PlaceOf("player0"), IsNear(home));
      EXPECT_EQ(The<Canvas>("player0").SortingOrder(), std::nullopt);
      // Another second shows that nothing goes on moving the card or its body once the move is
      // over.
      Client().Step(5, 200ms);
      EXPECT_THAT(Object("player0/body").WorldPosition(), IsNear(home));
      EXPECT_EQ(Object("player0").GetPlacement(), Placement({.size_delta = {280, 400}}));
    }
  }
}

TEST_F(MotionTest, ACardThatGetsAnotherSlotOnItsWayLiesInThat) {
  SetTable(R"(<object name="newSlot" position="2.3 0 1" rotation="90 0 0" scale="0.0036"/>)");
  const RoutineHandle attack = Card("player0").ShowAttack(AttackType::Melee, {PlaceOf("enemy2")}, {});
  Client().StepFor(300ms);
  // Changes the slot in the middle of the strike. The way back leads to where the card belongs
  // now, not to where it set out.
  Object("player0").SetParent(Object("newSlot"));
  Client().StepFor(1s);
  EXPECT_TRUE(attack.HasEnded());
  EXPECT_THAT(PlaceOf("player0"), IsNear(PlaceOf("newSlot")));
  Object("player0").Destroy();
}

TEST_F(MotionTest, ACardThatIsMadeOutsideOfTheBoardFitsIntoItsSlot) {
  SetTable(R"(<object name="slot" rotation="90 0 0" scale="0.0036"/>)");
  // Made at the top of the scene, outside any canvas, and then moved into the slot. Its placement
  // must come out just like that of a card made in place.
  SceneObject& card = Object("slot").GetScene()->Top().AddCopy(*Get<Assets>().Get<Template>("battle/movingCard"));
  card.SetParent(Object("slot"));
  Client().Step();
  EXPECT_EQ(card.GetPlacement(), Placement({.size_delta = {280, 400}}));
}

TEST_F(MotionTest, NobodyWaitsForACardThatCannotMove) {
  SetTable(R"(<object name="plain"><CardInteractionVisualiser/></object>)");
  const RoutineHandle attack = Card("player0").ShowAttack(AttackType::Melee, {}, {});
  // A strike without a target still takes its time, so there is something to wait for when the
  // card is destroyed. The wait has to end with the card and not a frame later.
  EXPECT_FALSE(attack.HasEnded());
  Object("player0").Destroy();
  EXPECT_TRUE(attack.HasEnded());
  // One card is inactive, and "plain" has the visualiser but no parts to move. For both, a move
  // must be over as soon as it is asked for.
  Object("player1").SetActive(false);
  for (const char* const name : {"player1", "plain"}) {
    EXPECT_TRUE(Card(name).ShowAttack(AttackType::Melee, {}, {}).HasEnded());
    EXPECT_TRUE(Card(name).ShowAttackPreview(CardAttackDirection::Upwards).HasEnded());
    EXPECT_TRUE(Card(name).ShowArrival(Rarity::Common, false, true).HasEnded());
    EXPECT_TRUE(Card(name).ShowKill(false, true).HasEnded());
  }
}

TEST_F(MotionTest, EachSideStrikesTowardsTheOther) {
  SetTable();
  for (const auto& [card, target] : {std::pair{"player0", "enemy2"}, {"enemy1", "player1"}}) {
    const Vec3 from = PlaceOf(card), way = PlaceOf(target) - from;
    Card(card).ShowAttack(AttackType::Melee, {PlaceOf(target)}, {});
    float furthest = 0;
    for (int i = 0; i < 40; ++i) {
      Client().Step();
      const Vec3 covered = PlaceOf(card) - from;
      // The cross product vanishes while the card is on the straight line to its target, so this
      // catches any drift to the side.
      EXPECT_LT(Cross(covered, way).Length(), 0.001f);
      // The share of the way that is covered. From player0 to enemy2 the way is (2.3, 0, 1.8),
      // about 2.92 long, so a share of 0.6 means that the card turns back after about 1.75.
      furthest = std::max(furthest, Dot(covered, way.Unit()) / way.Length());
    }
    EXPECT_NEAR(furthest, 0.6f, 0.05f);
  }
}

TEST_F(MotionTest, HopsOneAfterTheOtherOverTheNeighbours) {
  SetTable();
  const Vec3 first = PlaceOf("player0"), second = PlaceOf("player1"), third = PlaceOf("player2");
  // Both hops are asked for at once on the same card; the second has to wait its turn.
  const RoutineHandle hop = Card("player0").Shuffle(first, second), next = Card("player0").Shuffle(second, third);
  float height = 0;
  for (Client().Step(); !hop.HasEnded(); Client().Step()) {
    height = std::max(height, PlaceOf("player0").y);
    // Going beyond the second place during the first hop would mean that the next one had already
    // begun.
    EXPECT_LE(PlaceOf("player0").x, second.x + 0.001f);
  }
  EXPECT_NEAR(height, CardInteractionVisualiser::hop_height, 0.1f);
  Client().Step();
  // One frame after the first hop the second is under way, and 320 ms more bring it to its end.
  EXPECT_FALSE(next.HasEnded());
  Client().StepFor(320ms);
  EXPECT_TRUE(next.HasEnded());
  EXPECT_THAT(PlaceOf("player0"), IsNear(third));
}

// Battles stay quick; what is rare may take its time.
TEST_F(MotionTest, MovesAreShortAndHeard) {
  SetTable();
  CardInteractionVisualiser& card = Card("player1");
  const std::vector<Vec3> target = {PlaceOf("enemy1")};
  struct {
    std::function<RoutineHandle()> begin;
    Duration least, most;
    const char* sound;
  } const cases[] = {
      {[&] { return card.ShowAttack(AttackType::Melee, target, {}); }, 600ms, 850ms, "battle_attack_melee"},
      {[&] { return card.ShowAttack(AttackType::Ranged, target, {}); }, 600ms, 850ms, "battle_attack_ranged"},
      {[&] { return card.ShowAttack(AttackType::Psychic, target, {}); }, 600ms, 850ms, "battle_attack_psychic"},
      {[&] { return card.ShowArrival(Rarity::Common, false, true); }, 300ms, 500ms, "battle_card_enter_common"},
      {[&] { return card.ShowArrival(Rarity::Rare, false, false); }, 300ms, 500ms, "battle_card_enter_rare"},
      {[&] { return card.ShowArrival(Rarity::Epic, false, true); }, 300ms, 550ms, "battle_card_enter_epic"},
      {[&] { return card.ShowArrival(Rarity::Legendary, false, true); }, 500ms, 650ms, "battle_card_enter_legendary"},
      {[&] { return card.ShowArrival(Rarity::Rare, true, false); }, 800ms, 1s, "battle_card_enter_warlord"},
      {[&] { return card.ShowStatChange(2, "wounds"); }, 100ms, 300ms, "battle_heal"},
      {[&] { return card.ShowStatChange(0, "wounds"); }, 100ms, 300ms, "battle_damage"},
      {[&] { return card.ShowStatChange(-40, "wounds"); }, 100ms, 300ms, "battle_damage"},
      {[&] { return card.ShowAttackPreview(CardAttackDirection::Upwards); }, 100ms, 200ms, nullptr},
      {[&] { return card.ShowAttackPreview(CardAttackDirection::None); }, 100ms, 200ms, nullptr},
      {[&] { return card.ShowStatChange(2, "melee"); }, 0ms, 0ms, nullptr},
      {[&] { return card.ShowKill(false, true); }, 500ms, 700ms, "battle_death_bodyguard"},
      {[&] { return card.ShowKill(true, false); }, 900ms, 1100ms, "battle_death_warlord"}};
  for (const auto& [begin, least, most, sound] : cases) {
    SCOPED_TRACE(sound ? sound : "no sound");
    speaker_.heard.clear();
    const RoutineHandle move = begin();
    Duration time{0};
    // Stops counting at 5 s, so a move that doesn't end fails on its upper bound instead of
    // holding up the test.
    for (; !move.HasEnded() && time < 5s; time += Driver::frame) Client().Step();
    EXPECT_GE(time, least);
    EXPECT_LE(time, most);
    // Compares the whole list, so a second sound fails as well as a wrong one.
    EXPECT_EQ(speaker_.heard, sound ? std::vector{HashAudioEventId(sound)} : std::vector<int>());
    Client().StepFor(500ms);
  }

  // Ends at once and logs an error, so a rarity without an arrival doesn't leave anyone waiting.
  const RoutineHandle arrival = card.ShowArrival(Rarity::Invalid, false, true);
  EXPECT_TRUE(arrival.HasEnded());
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(testing::HasSubstr("Unexpected Rarity")));

  // Cards at rest cost nothing.
  Client().Step(20, 200ms);
  // The revision tells whether the stage has changed. After four seconds of rest, three more
  // frames must leave it as it is.
  const std::uint64_t revision = Get<Stage>().Revision();
  Client().Step(3);
  EXPECT_EQ(Get<Stage>().Revision(), revision);
}

// Which effects an attack plays, and where. There is a card for each way to show several targets.
class AttackEffectTest : public MotionTest {
 protected:
  AttackEffectTest() {
    for (const char* const name : {"aim", "hit", "omen"}) {
      // The tag marks these objects, so that Attack can find them wherever in the scene they are
      // put.
      Write(Format("battle/{0}.xml", name), Format("<object name='{0}' tag='effect'/>", name));
    }
    std::string cards;
    for (const char* const mode : {"AllTargets", "AllTargetsHitOnly", "FirstTarget", "AveragePosition"}) {
      // The way to aim serves as the name of the effect's file and of the card that uses it, so a
      // test picks a mode by naming the card.
      WriteAttack(mode, mode, "aim");
      cards += Format(R"(<object name="{0}" position="1 0 0"><Animator/>
                           <CardInteractionVisualiser meleeAttackEffect="battle/{0}" traitVisualDatabase="battle/traits"/>
                         </object>)",
                      mode);
    }
    WriteAttack("doom", "FirstTarget", "omen");
    Write("battle/traits.xml", R"(<TraitVisualDatabase>
      <traitVisualConfigs id="DOOM" meleeAttackEffect="battle/doom"/></TraitVisualDatabase>)");
    Load(Format(R"(<object name="board"><Canvas mode="World"/>{0}</object>)", cards));
    Client().Step();
  }

  void WriteAttack(const char* file, const char* mode, const char* effect) {
    Write(Format("battle/{0}.xml", file), Format(R"(
      <AttackEffect multiTargetMode="{0}">
        <attackEffect waitForSeconds="0.1"><particles effectTemplate="battle/{1}" useOrientationValue="true"
                                                      useDistanceValue="true"/></attackEffect>
        <hitEffect waitForSeconds="0.2"><particles effectTemplate="battle/hit"/></hitEffect>
      </AttackEffect>)",
                                                 mode, effect));
  }
  // As "aim(2,3) hit(2,3) ": how far the first reaches, and where the other is.
  std::string Attack(const char* card, AttackType type, std::vector<Vec3> targets, std::string trait_effect_id = {}) {
    AttackVisualIdModel id;
    id.trait_effect_id = std::move(trait_effect_id);
    const RoutineHandle attack = Card(card).ShowAttack(type, std::move(targets), std::move(id));
    std::string effects;
    const SceneObject& top = Object(card).GetScene()->Top();
    // Destroying what was found lets the same search find the next one, until none is left. No
    // frame passes since the attack began, so the text holds just what was made at its start.
    while (SceneObject* const effect = top.Search(Hidden::Include, [](const auto& o) { return o.Tag() == "effect"; })) {
      // A hit lies on its target, so its own position tells where. The other effect starts at the
      // card and is stretched by the distance, so the point one unit ahead of it falls on the
      // target.
      const Vec3 shown = effect->Name() == "hit" ? effect->WorldPosition() : effect->LocalToWorld({0, 0, 1});
      effects += Format("{0}({1},{2}) ", effect->Name(), std::lround(shown.x), std::lround(shown.z));
      effect->Destroy();
    }
    // A little more than the 0.2 s of the hit, after which the attack has to be over, also when
    // there was nothing to show.
    Client().StepFor(220ms);
    EXPECT_TRUE(attack.HasEnded());
    return effects;
  }
};

TEST_F(AttackEffectTest, ReachesAllTargetsTheFirstOrTheirMiddle) {
  // Their middle is (0, 3): -3 + 0 + 3 over three, and 2 + 2 + 5 over three. No target lies there,
  // so an effect aimed at the middle can't be mistaken for one aimed at a card.
  const std::vector<Vec3> targets = {{-3, 0, 2}, {0, 0, 2}, {3, 0, 5}};
  const std::pair<const char*, const char*> cases[] = {
      {"AllTargets", "aim(-3,2) aim(0,2) aim(3,5) hit(-3,2) hit(0,2) hit(3,5) "},
      {"AllTargetsHitOnly", "aim(0,3) hit(-3,2) hit(0,2) hit(3,5) "},
      {"FirstTarget", "aim(-3,2) hit(-3,2) "},
      {"AveragePosition", "aim(0,3) hit(0,3) "}};
  for (const auto& [mode, effects] : cases) EXPECT_EQ(Attack(mode, AttackType::Melee, targets), effects) << mode;
  // Without a target or a valid attack type there are no effects, and the attack still ends in
  // time.
  EXPECT_EQ(Attack("AllTargets", AttackType::Melee, {}), "");
  EXPECT_EQ(Attack("AllTargets", AttackType::Invalid, targets), "");
}

TEST_F(AttackEffectTest, ATraitCanLookLikeMoreThanAPlainAttack) {
  EXPECT_EQ(Attack("FirstTarget", AttackType::Melee, {{2, 0, 2}}, "DOOM"), "omen(2,2) hit(2,2) ");
  // "GLOOM" has no entry among the traits, so the card falls back on its own melee effect.
  EXPECT_EQ(Attack("FirstTarget", AttackType::Melee, {{2, 0, 2}}, "GLOOM"), "aim(2,2) hit(2,2) ");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
