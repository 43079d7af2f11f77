/*
 * Checks what a single card shows: its attack, wounds, traits and size, and the places where lines
 * meet it. Typically a test changes a CardModel, puts it on the card in the middle and reads the
 * screen through the driver, so that hidden parts count as absent. Two tests run a transition to a
 * new model instead and wait for its end. The last one goes through twelve looks in two groups of
 * six and saves a picture of each group.
 */
#include <filesystem>
#include <functional>

#include "engine/content/assets.h"
#include "engine/controls/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "frontend/battle/models/card_attack_visualisation_options.h"
#include "frontend/battle/visuals/visual_databases.h"
#include "server/art/live_art.h"

#include "card_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class CardTest : public CardFixture {
 protected:
  // What the card in the middle says about its attack, such as "Melee 10 buffed" or "Ready ranged raise".
  std::string Attack() {
    std::string seen;
    for (const char* const kind : {"Melee", "Ranged", "Psychic", "Ready"}) {
      // The kinds are joined without a gap, so two icons shown at once give a word such as
      // "MeleeReady", which matches no expected text.
      if (Client().IsShown(Format("card4/attackIconMesh{0}", kind))) seen += kind;
    }
    if (Client().IsShown("card4/cardAttackText")) {
      const Colour colour = The<Text>("card4/cardAttackText").GetColour();
      const auto& options = *Get<Assets>().Get<CardAttackVisualisationOptions>("tables/attackColours");
      seen += " " + Client().TextOf("card4/cardAttackText");
      if (colour == options.buff_highlight_color) seen += " buffed";
      if (colour == options.nerf_highlight_color) seen += " nerfed";
    }
    for (const char* const attack : {"melee", "ranged", "psychic"}) {
      const std::string figure = Format("card4/{0}Figure/figure", attack);
      // These figures belong to a card without a current attack type. Each leaves a space behind
      // it, which is why the expected text for that case ends in one.
      if (Client().IsShown(figure)) seen += Format("{0} {1} ", attack, Client().TextOf(figure));
    }
    if (!Client().IsShown("card4/readyIcons")) return seen;
    for (const char* const icon : {"attackTypeIcon", "buffHighlightImage"}) {
      // A sprite is told by the stem of its file name, so the attack's icon gives "ranged" and the
      // highlight gives "raise" or "lower".
      seen += " " + std::filesystem::path(Client().SpriteOf(Format("card4/{0}", icon))).stem().string();
    }
    return seen;
  }
};

TEST_F(CardTest, TellsWhatItWouldDoInTheAttackThatIsAskedFor) {
  // The number shown is the attack times its multiplier, 10 * 1.5 = 15, and its colour compares it
  // with the base of 10. Without initiative the multiplier is left out, so 0.5 still shows a plain
  // 10. A card that can't strike shows its ready icons if it has initiative and a ready type, and
  // otherwise a 0. At no wounds or fewer, nothing is shown.
  const std::pair<std::function<void(CardModel&)>, const char*> cases[] = {
      {[](CardModel&) {}, "Melee 10"},
      {[](CardModel& card) { card.attack_multipliers.melee = 1.5f; }, "Melee 15 buffed"},
      {[](CardModel& card) { card.attack_multipliers.melee = 0.5f; }, "Melee 5 nerfed"},
      {[](CardModel& card) { card.has_initiative = false, card.attack_multipliers.melee = 0.5f; }, "Melee 10"},
      {[](CardModel& card) { card.current_attack_type = AttackType::Ranged, card.ranged = 7; }, "Ranged 7 nerfed"},
      {[](CardModel& card) { card.current_attack_type = AttackType::Psychic, card.psychic = 11; }, "Psychic 11 buffed"},
      {[](CardModel& card) { LetReady(card, AttackType::Ranged, true); }, "Ready ranged raise"},
      {[](CardModel& card) { LetReady(card, AttackType::Psychic, false); }, "Ready psychic lower"},
      {[](CardModel& card) { LetReady(card, AttackType::Ranged, true), card.has_initiative = false; }, "Ready 0"},
      {[](CardModel& card) { card.melee = 0; }, "Ready 0"},
      {[](CardModel& card) { card.current_attack_type = AttackType::Invalid, card.psychic = 3; },
       "melee 10 ranged 10 psychic 3 "},
      {[](CardModel& card) { card.wounds = 0; }, ""},
      {[](CardModel& card) { card.wounds = -3; }, ""},
  };
  // The model is new for each case but the card on the table is the same one, so this also finds
  // anything that the case before has left on it.
  for (const auto& [change, seen] : cases) {
    CardModel card = Card();
    change(card);
    ShowCard(std::move(card));
    Client().Step();
    EXPECT_EQ(Attack(), seen);
  }
}

TEST_F(CardTest, ADefeatedCardLosesItsColoursOnce) {
  const auto greyness = [this] { return The<Image>("card4/cardMini").SharedMaterial()->Number("_Desaturate"); };
  CardModel card = Card();
  ShowCard(card);
  EXPECT_EQ(Client().TextOf("card4/cardHpText"), "12");
  EXPECT_FALSE(Client().IsShown("card4/brokenStateOverlay"));
  // `heard` is not cleared between the rounds. One entry after both means that the sound belongs
  // to the step from 12 to 0, and that going on to -2 is silent.
  for (const int wounds : {0, -2}) {
    card.wounds = wounds;
    ShowCard(card);
    EXPECT_FALSE(Client().IsShown("card4/cardHpText"));
    EXPECT_TRUE(Client().IsShown("card4/brokenStateOverlay"));
    EXPECT_EQ(greyness(), 1);
    EXPECT_THAT(services_.heard, ElementsAre("battle_card_limbo"));
  }
  // The way back matters too: the material must regain its colours when the same card is shown
  // with wounds again.
  card.wounds = 3;
  ShowCard(card);
  EXPECT_EQ(Client().TextOf("card4/cardHpText"), "3");
  EXPECT_EQ(greyness(), 0);
}

TEST_F(CardTest, ExplainsTheTwoTraitsOfTheHighestLevels) {
  CardModel card = Card();
  int clicks = 0;
  View().OnClick().Subscribe([&] { ++clicks; }).AddTo(View().Lifetime());
  // The traits are given in rising order but explained from level 2 down to level 0, and PLAIN
  // isn't explained. A click on either icon would ask for both, so the secondary one is enough
  // here.
  card.active_traits = Traits({"PLAIN", "TR_0_RALLY", "TR_2_FURY"});
  card.trait_description_params["TR_2_FURY"]["amount"] = " by 5";
  ShowCard(card);
  Client().Step();
  Client().Click("card4/secondaryTraitIconMesh");
  EXPECT_THAT(services_.explained, ElementsAre("TR_2_FURY by 5", "TR_0_RALLY"));
  // The icon lies on the card, but its click must not count as one on the card as well.
  EXPECT_EQ(clicks, 0);
  Client().Click("card4/cardMini");
  EXPECT_EQ(clicks, 1);

  // Others take the pointer in its place.
  View().EnablePreviewClick(false);
  // With the preview off, neither the icon nor the card itself can be hit, and the driver throws
  // rather than click on something else.
  for (const char* const place : {"card4/primaryTraitIconMesh", "card4"}) {
    EXPECT_THROW(Client().Click(place), DriverError) << place;
  }
  View().EnablePreviewClick(true);

  card.active_traits.clear();
  ShowCard(card);
  EXPECT_FALSE(Client().IsShown("card4/primaryTraitIconMesh"));
  // Pressed directly and not with the pointer, since the icon is hidden. Without traits this opens
  // no second dialog, and it doesn't pass for a click on the card.
  The<Button>("card4/traitButton").Click();
  EXPECT_EQ(services_.explained.size(), 2);
  EXPECT_EQ(clicks, 1);
}

TEST_F(CardTest, PlaysWhatHasChangedAndThenShowsTheNewModel) {
  View().SetCardLocator(&services_);
  CardModel card = Card();
  ShowCard(card);
  // Equal in content but another object: there is nothing to play, so the routine ends as it
  // starts, and yet the card must hold the new pointer afterwards.
  const auto same = std::make_shared<CardModel>(card);
  EXPECT_TRUE(Go(same).HasEnded());
  EXPECT_EQ(View().Model(), same);

  CardAttack attack;
  attack.id = "1";
  attack.attack_type = AttackType::Melee;
  attack.target_array = {"left", "right"};
  // Both rounds below carry this same attack. It is played in the first one only, which is why its
  // targets are looked up once and its sound is heard once.
  card.last_attack = std::make_shared<CardAttack>(attack);
  card.melee = 20;
  // From 12 to 9 is damage and from 9 to 11 is healing. The attack figure is already at 20 when
  // the transition starts, while the wounds keep their old number until it plays them. As melee
  // rises only once, its sound comes once.
  for (const int wounds : {9, 11}) {
    const std::string shown = Client().TextOf("card4/cardHpText");
    card.wounds = wounds;
    const RoutineHandle transition = Go(std::make_shared<CardModel>(card));
    EXPECT_EQ(Client().TextOf("card4/cardAttackText"), "20");
    EXPECT_EQ(Client().TextOf("card4/cardHpText"), shown);
    Client().StepUntil([&] { return transition.HasEnded(); });
    EXPECT_EQ(Client().TextOf("card4/cardHpText"), Format("{0}", wounds));
  }
  EXPECT_THAT(services_.located, ElementsAre("left", "right"));
  EXPECT_THAT(services_.heard,
              ElementsAre("battle_attack_melee", "battle_damage", "battle_powerup_buff", "battle_heal"));
}

TEST_F(CardTest, NobodyWaitsForACardThatIsGone) {
  ShowCard(Card());
  CardModel card = Card();
  card.wounds = 1;
  // Runs among the routines of card0, which stays, so the transition has to notice for itself that
  // card4 has gone. Otherwise whoever waits for it would wait forever.
  const RoutineHandle transition =
      View(0).Routines().Start(View().TransitionToModel(std::make_shared<CardModel>(card), /*process_ready=*/true));
  EXPECT_FALSE(transition.HasEnded());
  Object("card4").Destroy();
  Client().Step(2);
  EXPECT_TRUE(transition.HasEnded());
}

TEST_F(CardTest, ANewOneHasItsSizeWhereverItIsPut) {
  // Comes from the container and not from the table's markup, so it has neither parent nor place
  // yet. Its size must hold once it is put on the board and laid out.
  SceneObject& card = Object("board").GetContainer().Resolve<CardViewModel>()->Object();
  card.SetParent(Object("board"));
  card.SetActive(true);
  Client().Step();
  EXPECT_EQ(card.GetRect().size, (Vec2{280, 400}));
}

TEST_F(CardTest, LinesFindTheirPlaceOnIt) {
  CardModel card = Card();
  ShowCard(card);
  const auto place = [this](TraitLineTarget target, int team) { return View().GetTraitLinePosition(target, team); };
  const Vec3 centre = View().Position();
  const int player = 0, enemy = 1;
  EXPECT_EQ(place(TraitLineTarget::CardCentre, player), centre);
  EXPECT_EQ(place(TraitLineTarget::TokenCounter, player), centre);
  // A card is 400 * 0.0036 = 1.44 high on the table, so its edge is 0.72 from the centre. A
  // distance of 0.5 tells the edge from the centre without fixing the exact spot.
  EXPECT_GT(place(TraitLineTarget::NearestEdge, enemy).z, centre.z + 0.5f);
  EXPECT_LT(place(TraitLineTarget::NearestEdge, player).z, centre.z - 0.5f);
  EXPECT_LT(place(TraitLineTarget::AttackStat, player).x, centre.x);
  EXPECT_GT(place(TraitLineTarget::WoundsStat, player).x, centre.x);
  EXPECT_EQ(place(TraitLineTarget::TraitIcon, player), centre);  // it has none
  card.active_traits = Traits({"TR_1_AIM"});
  ShowCard(card);
  EXPECT_GT(place(TraitLineTarget::TraitIcon, player).z, centre.z);
}

// Leaves pictures of all its looks, as a phone shows them.
TEST_F(CardTest, CanBeReadOnAPhone) {
  const std::pair<const char*, std::function<void(CardModel&)>> looks[] = {
      {"CHAR_0001", [](CardModel&) {}},
      {"CHAR_0006", [](CardModel& card) { card.current_attack_type = AttackType::Ranged, card.base_ranged = 7; }},
      {"CHAR_0012", [](CardModel& card) { card.current_attack_type = AttackType::Psychic, card.psychic = 5; }},
      {"CHAR_0016", [](CardModel& card) { LetReady(card, AttackType::Ranged, true); }},
      {"CHAR_0021", [](CardModel& card) { LetReady(card, AttackType::Psychic, false); }},
      {"CHAR_0025", [](CardModel& card) { card.wounds = 135, card.melee = 0; }},
      {"CHAR_0004",
       [](CardModel& card) {
         card.active_traits = Traits({"TR_0_RALLY", "TR_2_FURY"});
       }},
      {"CHAR_0007", [](CardModel& card) { card.is_event_warlord = true, card.active_traits = Traits({"TR_1_AIM"}); }},
      {"CHAR_0014", [](CardModel& card) { card.will_reward_skulls = true; }},
      {"CHAR_0032", [](CardModel& card) { card.wounds = 0, card.active_traits = Traits({"TR_1_VENOM"}); }},
      {"CHAR_0031", [](CardModel& card) { card.current_attack_type = AttackType::Invalid; }},
      {"CHAR_0010", [](CardModel& card) { card.will_reward_skulls = true; }},
  };
  const auto arrive = [this](const std::string& name) { downloads_.Arrive(name, Art::Catalogue().at(name).make()); };
  for (int index = 0; index < std::ssize(looks); ++index) {
    const auto& [id, change] = looks[index];
    // Looks 0 to 5 fill the table for picture 0, and 6 to 11 replace them for picture 1. The
    // number of looks should stay a multiple of six, as a group that isn't full is neither checked
    // nor saved.
    const int place = index % 6;
    CardModel card = Card(id);
    change(card);
    arrive(Format("CharacterImage/{0}.png", id));
    for (const TraitModel& trait : card.active_traits) {
      arrive(Format("TraitIcon/{0}.png", trait.asset_id));
      arrive(Format("TraitMesh/{0}.obj", trait.mesh_id));
    }
    ShowCard(std::move(card), place);
    const std::string picture = Format("card{0}/cardMini", place);
    // The picture of the former look may still be on this card, so wait for the sprite by its name
    // and not just for any sprite.
    Client().StepUntil([&] { return Client().SpriteOf(picture) == Format("CharacterImage/{0}.png", id); });
    if (place < 5) continue;
    // The last card is held down while the picture is taken, and let go afterwards so that the
    // next group starts without it.
    View(place).OnPointerDown();
    Client().StepFor(1s);
    EXPECT_THAT(Client().CrampedTexts(), IsEmpty());
    Client().Screenshot(Format("cards/{0}.png", index / 6));
    View(place).OnPointerUp();
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
