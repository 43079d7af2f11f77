/*
 * Plays changes of a card's model and checks their order, their length and what they leave behind.
 * SetUp writes small overlays, clips and effect tables with short, known times, so that durations
 * can be worked out by hand. A test then changes `card_`, and Play runs the transition from the
 * model on show to that state and returns its length, which makes the steps of a test build on one
 * another. Sounds gather in `services_`, ready effects in `readies_`, and the overlays are read
 * from the scene by the state of their animators.
 */
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/template.h"
#include "engine/ui/text.h"
#include "frontend/battle/visuals/visual_databases.h"

#include "card_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// What lies on a card, with its present state as its name.
constexpr std::string_view overlay =
    R"(<object size="280 400"><Animator states="clips/testOverlay"/><HideGameObjectOnAnimEnd/></object>)";
// The name of a state is all that a test sees of an overlay. No transition leads to "Animate", so
// it has to be entered by name; it lasts half a second. "TraitEnd" hides its object through the
// event in its clip, also after half a second.
constexpr std::string_view overlay_states = R"(
  <AnimatorStates>
    <state name="Show"/><state name="Activated"/><state name="Roar"/>
    <state name="TraitEnd" clip="clips/testEnd"/><state name="Animate" clip="clips/testHalfSecond"/>
    <transition on="Activated" to="Activated"/><transition on="Roar" to="Roar"/>
    <transition on="TraitEnd" to="TraitEnd"/>
  </AnimatorStates>)";
// "shielded" holds up the card for 0.2 s when it comes and 0.3 s when it goes, and it alone has
// sounds. "taunt" has a time but no overlay. Effects that aren't listed, such as fear and berserk,
// take the default with its overlay and without a time.
constexpr std::string_view status_effects = R"(
  <StatusEffectVisualDatabase>
    <defaultVisualConfig overlay="battle/testOverlay"/>
    <statusEffectVisualConfigs id="shielded" overlay="battle/testOverlay" createBlockTime="0.2" destroyBlockTime="0.3"
                               activateAudioEvent="overlay_begins" deactivateAudioEvent="overlay_ends"/>
    <statusEffectVisualConfigs id="taunt" createBlockTime="0.4"/>
  </StatusEffectVisualDatabase>)";
// The ids leave out the prefix and the level, so TR_0_RALLY finds RALLY. FURY draws lines to its
// targets, while RALLY puts an overlay on them.
constexpr std::string_view traits = R"(
  <TraitVisualDatabase>
    <defaultVisualConfig/>
    <traitVisualConfigs id="FURY" lineEffect="tables/lines/plain"/>
    <traitVisualConfigs id="RALLY" targetEffect="battle/testOverlay" targetEffectDelay="0.2" targetEffectBlockTime="0.1"/>
  </TraitVisualDatabase>)";

// Writes down what is asked for instead of drawing it. Only the overload that takes a SceneObject
// takes notes and calls `on_ready`; the others end without a trace, so a test can't tell whether
// they were called.
struct Readies final : IReadyRenderer {
  Routine ShowReady(MultiplierChanges changes, int team_index, Ref<SceneObject> source,
                    std::optional<TraitModel>) override {
    for (const auto& [type, amount] : changes) {
      seen.push_back(Format("{0} {1} for {2} from {3}", NameOf(type), amount, team_index, source->Name()));
    }
    // Called at the moment of the request, so a test can put a mark of its own among the sounds
    // and check the order.
    on_ready();
    return {};
  }
  Routine ShowReady(AttackMultipliersDelta, int, Ref<CardViewModel>, std::optional<TraitModel>) override { return {}; }
  Routine ShowReady(AttackMultipliersDelta, int, int, std::optional<TraitModel>) override { return {}; }
  Routine ShowSpecialRuleReady(AttackMultipliersDelta, int, int, TraitModel) override { return {}; }
  Routine ShowEndOfRoundReady(AttackMultipliersDelta, int) override { return {}; }

  std::vector<std::string> seen;
  std::function<void()> on_ready = [] {};
};

class CardTransitionTest : public CardFixture {
 protected:
  void SetUp() override {
    Write("battle/testOverlay.xml", overlay);
    Write("clips/testOverlay.xml", overlay_states);
    Write("clips/testEnd.xml", R"(<Clip><event time="0.5" call="HideGameObject"/></Clip>)");
    Write("clips/testHalfSecond.xml", R"(<Clip length="0.5"/>)");
    Write("tables/statusEffectVisuals.xml", status_effects);
    Write("tables/traitVisuals.xml", traits);
    // Loads the table. The files above have to be there before it, and the cards below can be
    // looked up only after it.
    CardFixture::SetUp();
    View().SetCardLocator(&services_);
    View().SetReadyRenderer(&readies_);
    services_.cards = {{"left", &View(3)}, {"right", &View(5)}};
    // Gives the cards a model to start from, since a transition plays the difference from the one
    // on show.
    for (const int place : {3, 4, 5}) ShowCard(card_, place);
  }

  // The card in the middle goes to the present state of `card_`. Gives the seconds that this takes, in tenths.
  double Play(bool process_ready = true) {
    const auto model = std::make_shared<CardModel>(card_);
    return TimeOf(View().TransitionToModel(model, process_ready));
  }
  double TimeOf(Routine routine) {
    const RoutineHandle playing = View().Routines().Start(std::move(routine));
    int tenths = 0;
    // Counts the tenths that were begun: a routine that ends as it starts gives 0, and one of 0.25
    // s gives 0.3. Tests therefore allow for 0.11 where a time is not zero.
    for (; !playing.HasEnded(); ++tenths) Client().StepFor(100ms);
    return tenths / 10.;
  }
  void Set(const char* status_effect, StatusEffect overlay) {
    card_.status_effects[status_effect].overlay_id = overlay;
  }
  // Lets something fire.
  ActiveEffectModel& Fire(std::string uid, std::vector<std::string> targets = {}) {
    const auto effect = std::make_shared<ActiveEffectModel>();
    effect->uid = std::move(uid);
    effect->targets = std::move(targets);
    // `card_` and the models copied from it share this effect. The caller should fill it in before
    // the next Play, as a later change would reach the model on show too.
    card_.active_effect = effect;
    return *effect;
  }
  // The states of the overlays on a card; "-" is one that is hidden.
  std::vector<std::string> Overlays(int place = 4) {
    std::vector<std::string> states;
    for (const SceneObject* const each : Object(Format("card{0}/vfxOverlayRoot", place)).Children()) {
      const Animator* const animator = each->GetComponent<Animator>();
      // Hidden objects stay in the list, so a test can tell an overlay that has ended from one
      // that has been taken away. "nothing" is an object that is shown without an animator.
      states.emplace_back(!each->IsActive() ? "-" : animator ? animator->StateName() : "nothing");
    }
    return states;
  }

  Readies readies_;
  CardModel card_ = Card();
};

TEST_F(CardTransitionTest, ShowsOneThingAfterTheOther) {
  card_.active_traits = Traits({"TR_2_FURY"});
  ShowCard(card_);
  Fire("1").trait = card_.active_traits[0];
  CardAttack attack;
  attack.id = "1";
  attack.attack_type = AttackType::Melee;
  card_.last_attack = std::make_shared<CardAttack>(attack);
  card_.last_ready = std::make_shared<LastReady>(LastReady{"1", 1, AttackType::Ranged, 0.5f});
  readies_.on_ready = [this] { services_.heard.emplace_back("ready"); };
  Set("a", StatusEffect::shielded);
  card_.wounds = 5;
  Play();
  // The trait comes first, then the attack, the ready effect, the status effects and last the
  // wounds, from 12 to 5. This order is the point of the test, so `heard` mixes the sounds with
  // the mark left by `on_ready`.
  EXPECT_THAT(services_.heard,
              ElementsAre("battle_trait_activate", "battle_attack_melee", "ready", "overlay_begins", "battle_damage"));
  EXPECT_THAT(readies_.seen, ElementsAre("Ranged 0.5 for 1 from attackTypeVisualisation"));
  EXPECT_FALSE(Object("card4/buffTriggerEffect").IsActive());

  services_.heard.clear();
  // The same model again plays none of it, although the trait, the attack and the ready effect are
  // still in it.
  EXPECT_EQ(Play(), 0);
  card_.last_ready = std::make_shared<LastReady>(LastReady{"2", 1, AttackType::Ranged, 0.5f});
  // A new ready effect is skipped on request, and then takes no time either.
  EXPECT_EQ(Play(/*process_ready=*/false), 0);
  EXPECT_THAT(services_.heard, IsEmpty());
}

TEST_F(CardTransitionTest, AnOverlayLastsForAsLongAsItsStatusEffect) {
  Set("a", StatusEffect::shielded);
  // These two look alike, and are not the same.
  Set("b", StatusEffect::fear);
  Set("c", StatusEffect::berserk);
  Set("d", StatusEffect::taunt);  // has nothing to show, but its time
  // The times add up: 0.2 s for "shielded" and 0.4 s for "taunt", while fear and berserk add none.
  EXPECT_NEAR(Play(), 0.6, 0.11);
  // The second is that of "taunt". The overlays don't lie in the order in which the effects were
  // set above.
  EXPECT_THAT(Overlays(), ElementsAre("Show", "nothing", "Show", "Show"));
  EXPECT_EQ(Play(), 0);
  EXPECT_THAT(services_.heard, ElementsAre("overlay_begins"));

  card_.status_effects = {};
  Set("c", StatusEffect::berserk);
  // Only the end of "shielded" takes time. The transition is over after 0.3 s, so the end clips of
  // 0.5 s are still running when the states are read. The object of "taunt" has no clip to play
  // and is hidden at once.
  EXPECT_NEAR(Play(), 0.3, 0.11);
  EXPECT_THAT(Overlays(), ElementsAre("TraitEnd", "-", "TraitEnd", "Show"));
  EXPECT_THAT(services_.heard, ElementsAre("overlay_begins", "overlay_ends"));
  Client().StepFor(500ms);
  EXPECT_THAT(Overlays(), ElementsAre("-", "-", "-", "Show"));

  Set("a", StatusEffect::shielded);
  Play();
  // Two objects and not five: the hidden ones have made room by the next transition and don't pile
  // up.
  EXPECT_THAT(Overlays(), ElementsAre("Show", "Show"));
  View().ClearEffects();
  EXPECT_THAT(Overlays(), IsEmpty());
  // The model hasn't changed since ClearEffects, yet the overlays come back. What counts is which
  // overlays are there, not just the difference between two models.
  Play();
  EXPECT_THAT(Overlays(), ElementsAre("Show", "Show"));

  // It ends once, and if it is needed before it is gone, it begins anew.
  services_.heard.clear();
  card_.status_effects = {};
  EXPECT_NEAR(Play(), 0.3, 0.11);
  EXPECT_EQ(Play(), 0);
  Set("a", StatusEffect::shielded);
  Play();
  // Longer than what is left of the old end clip. Its event must not hide the overlay that has
  // begun anew.
  Client().StepFor(500ms);
  EXPECT_THAT(Overlays(), testing::Contains("Show"));
  EXPECT_THAT(services_.heard, ElementsAre("overlay_ends", "overlay_begins"));
}

TEST_F(CardTransitionTest, TheOverlayOfAStatusEffectThatFiresMoves) {
  Set("a", StatusEffect::fear);
  Set("b", StatusEffect::berserk);
  Play();
  // An empty third field leads to the state "Activated"; a name in it, such as "Roar" below, is
  // the one that is triggered. In both cases the overlay of the named status effect moves and the
  // other stays as it is.
  Fire("1").status_effect = StatusEffectModel{"b", StatusEffect::berserk, ""};
  EXPECT_EQ(Play(), 0);
  // The transition ends without waiting for the move, so the animator needs a frame to get into
  // its new state.
  Client().Step();
  EXPECT_THAT(Overlays(), ElementsAre("Show", "Activated"));
  Fire("2").status_effect = StatusEffectModel{"a", StatusEffect::fear, "Roar"};
  Play();
  Client().Step();
  EXPECT_THAT(Overlays(), ElementsAre("Roar", "Activated"));
}

TEST_F(CardTransitionTest, ATraitLightsUpAndActsOnOthers) {
  const struct {
    std::vector<const char*> traits;
    const char *fired, *icon;
  } cases[] = {{{"TR_2_FURY"}, "TR_2_FURY", "primaryTraitIconMesh"},
               {{"TR_0_RALLY", "TR_2_FURY"}, "TR_2_FURY", "primaryTraitIconMesh"},
               {{"TR_0_RALLY", "TR_2_FURY"}, "TR_0_RALLY", "secondaryTraitIconMesh"},
               {{"TR_0_RALLY", "TR_2_FURY", "TR_1_VENOM"}, "TR_0_RALLY", "tertiaryTraitIconMesh"},
               {{"TR_1_VENOM"}, "TR_2_FURY", ""}};
  for (const auto& [traits, fired, icon] : cases) {
    services_.heard.clear();
    card_.active_traits = Traits(traits);
    ShowCard(card_);
    const auto firing = View().Routines().Start(View().TraitActivatedAnim(Traits({fired})[0], {}));
    Client().StepFor(100ms);
    EXPECT_EQ(services_.heard.empty(), std::string_view(icon).empty());
    EXPECT_EQ(firing.HasEnded(), std::string_view(icon).empty());
    for (const char* const name : {"primaryTraitIconMesh", "secondaryTraitIconMesh", "tertiaryTraitIconMesh"}) {
      const bool is_lit = icon == std::string_view(name);
      // After a tenth of a second only the icon of the trait that fired has grown beyond a scale
      // of 100.
      EXPECT_EQ(Object(Format("card4/{0}", name)).GetPlacement().scale.x > 100, is_lit) << fired << name;
    }
    // Lets the icon come to rest, so that the next case doesn't start with one still lit.
    Client().StepFor(1s);
    EXPECT_TRUE(firing.HasEnded());
  }
}

TEST_F(CardTransitionTest, GoesOnWhereverATargetIsGone) {
  card_.active_traits = Traits({"TR_0_RALLY", "TR_2_FURY"});
  ShowCard(card_);
  // "nobody" has no card from the start, and "left" loses its card halfway. Neither may keep
  // "right" from its effect or the card from its new model.
  Fire("1", {"left", "nobody", "right"}).trait = card_.active_traits[0];
  const auto model = std::make_shared<CardModel>(card_);
  const RoutineHandle transition = Go(model);
  Client().StepUntil([&] { return !Overlays(3).empty(); });
  EXPECT_THAT(Overlays(3), ElementsAre("Animate"));
  EXPECT_THAT(Overlays(5), ElementsAre("Animate"));
  Object("card3").Destroy();
  // More than the block time of 0.1 s, but less than the clip of 0.5 s: the transition is over
  // while the effect on card5 still plays.
  Client().StepFor(200ms);
  EXPECT_EQ(View().Model(), model);
  Client().StepFor(500ms);
  EXPECT_THAT(Overlays(5), IsEmpty());

  // Lines end at their time, too.
  Fire("2", {"right"}).trait = card_.active_traits[1];
  const RoutineHandle lines = Go(std::make_shared<CardModel>(card_));
  Client().StepFor(400ms);
  Object("card5").Destroy();
  EXPECT_FALSE(lines.HasEnded());
  Client().StepFor(2s);
  EXPECT_TRUE(lines.HasEnded());
}

TEST_F(CardTransitionTest, AnEffectOnACardHoldsUpItsCallerForItsBlockTimeOrItsClip) {
  const auto effect = Get<Assets>().Get<Template>("battle/testOverlay");
  // Without a block time the caller waits for the delay and the whole clip, 0.2 + 0.5 = 0.7 s.
  // With one it waits for just that, and the clip plays on behind it.
  EXPECT_NEAR(TimeOf(View().SpawnTraitEffect(effect, 0.2f, std::nullopt, true)), 0.7, 0.11);
  EXPECT_NEAR(TimeOf(View().SpawnTraitEffect(effect, 0, 0.1f, true)), 0.1, 0.11);
  EXPECT_THAT(Overlays(), ElementsAre("Animate"));
  // Without a template neither the delay nor the block time counts.
  EXPECT_EQ(TimeOf(View().SpawnTraitEffect(nullptr, 1, 1, true)), 0);

  // Stays on the table while the card goes.
  View().Routines().Start(View().SpawnTraitEffect(effect, 0, 0, false));
  // The last argument keeps the effect off the card: it becomes the last child of the board, with
  // the position and the scale of the card.
  const Ref<SceneObject> left = Object("board").Children().back();
  EXPECT_EQ(left->WorldPosition(), View().Position());
  EXPECT_NEAR(left->ToWorld().x.Length(), 0.0036f, 1e-5f);

  Write("battle/broken.xml", "<object name='broken'><Animator/></object>");
  EXPECT_EQ(TimeOf(View().SpawnTraitEffect(Get<Assets>().Get<Template>("battle/broken"), 0, 1, true)), 0);
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("Unable to find Animate state on broken animator")));
  // The one left is the effect from before, as no time has passed since. The broken one has been
  // taken away again.
  EXPECT_EQ(Overlays().size(), 1);
}

TEST_F(CardTransitionTest, TellsByHowMuchItsFiguresHaveChanged) {
  const struct {
    int wounds, melee, ranged, psychic;
    std::vector<std::string> seen;
  } cases[] = {{5, 10, 10, 10, {"-7"}},     {15, 10, 10, 10, {"+3"}},     {12, 13, 10, 10, {"+3"}},
               {12, 13, 10, 12, {"+3 +2"}}, {8, 10, 9, 10, {"-4", "-1"}}, {12, 1, 2, 11, {"+1", "-9 -8"}},
               {-2, 10, 10, 10, {"-12"}}};
  for (const auto& [wounds, melee, ranged, psychic, expected] : cases) {
    ShowCard(Card());
    card_.wounds = wounds, card_.melee = melee, card_.ranged = ranged, card_.psychic = psychic;
    const RoutineHandle transition = Go(std::make_shared<CardModel>(card_));
    std::vector<std::string> seen;
    // Seventeen tenths of a second, enough for two pop-ups in a row. A text is kept only when it
    // differs from the last one, so the list has one entry for each pop-up.
    for (int step = 0; step < 17; ++step) {
      std::string texts;
      for (const char* const place : {"statChangedText", "meleeRow/amount", "rangedRow/amount", "psychicRow/amount"}) {
        const std::string path = Format("card4/statChangePopUps/{0}", place);
        if (Client().IsShown(path)) texts += (texts.empty() ? "" : " ") + Client().TextOf(path);
      }
      if (!texts.empty() && (seen.empty() || seen.back() != texts)) seen.push_back(texts);
      Client().StepFor(100ms);
      // What comes next need not wait for the pop-up.
      if (step == 2) EXPECT_EQ(transition.HasEnded(), expected.size() == 1);
    }
    EXPECT_EQ(seen, expected);
  }
}

TEST_F(CardTransitionTest, AModelThatIsSetEndsWhatWasOnItsWay) {
  const float rest = Object("card4/body").WorldPosition().y;
  card_.wounds = 3;
  card_.attack_direction = CardAttackDirection::Upwards;
  const RoutineHandle transition = Go(std::make_shared<CardModel>(card_));
  Client().StepFor(100ms);
  // A tenth of a second in, the card has left the table, so there is a movement to break off.
  EXPECT_GT(Object("card4/body").WorldPosition().y, rest + 0.05f);
  EXPECT_FALSE(transition.HasEnded());
  card_.wounds = 9;
  card_.attack_direction = CardAttackDirection::None;
  ShowCard(card_);
  Client().StepFor(1s);
  EXPECT_TRUE(transition.HasEnded());
  // The number of the model that was set, not the 3 that the broken transition was heading for.
  // The body must also come down, although the routine that lifted it can't do so any more.
  EXPECT_EQ(Client().TextOf("card4/cardHpText"), "9");
  EXPECT_NEAR(Object("card4/body").WorldPosition().y, rest, 1e-3);
}

TEST_F(CardTransitionTest, ItsShadowStaysOnTheTable) {
  Client().Step();
  EXPECT_EQ(Object("card4/shadow").WorldPosition(), View().Position());
  // Lifts the card itself, by 0.5. Its shadow has to follow it sideways but stay at height 0.
  const Vec3 lifted = View().Position() + Vec3{0.2f, 0.5f, 0};
  View().Object().SetWorldPosition(lifted);
  Client().Step();
  const Vec3 shadow = Object("card4/shadow").WorldPosition();
  EXPECT_NEAR(shadow.x, lifted.x, 1e-4);
  EXPECT_NEAR(shadow.y, 0, 1e-4);
  EXPECT_NEAR(shadow.z, lifted.z, 1e-4);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
