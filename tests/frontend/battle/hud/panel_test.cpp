/*
 * Looks closely at the team panel: what it shows of a TeamModel, how its bars, strikes and tokens
 * move, and what a click or a hold brings up. A model gets in by SetTeam, which applies it at
 * once, or by Move, which runs the panel's transition as a routine and returns a handle to ask
 * whether it has ended. Sounds, tooltips and clicks end up in the diary, whose Take returns the
 * notes in order and starts afresh, so the order of actions in a test matters.
 */
#include "engine/routines/routines.h"
#include "engine/scene/stage.h"
#include "engine/ui/image.h"
#include "frontend/battle/hud/boost_bar_visual_controller.h"
#include "frontend/battle/hud/team_tokens_view_model.h"
#include "frontend/plates/name_plate_view_model.h"

#include "hud_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsSupersetOf;
using enum AttackType;

constexpr float infinity = std::numeric_limits<float>::infinity();

class PanelTest : public HudTest {
 protected:
  BoostBarVisualController& Bar() { return The<BoostBarVisualController>("playerPanel/meleeBoostBar"); }
  // What the bar says, and how full each half is: "+25% 0|0.25".
  std::string BarSays() {
    const auto fill = [this](const char* half) {
      // Rounds to hundredths so that the result can be compared as text: a fill of 0.125 reads
      // 0.13.
      return std::round(The<Image>(Format("playerPanel/meleeBoostBar/{0}", half)).FillAmount() * 100) / 100;
    };
    const std::string text = The<Text>("playerPanel/meleeBoostBar/valueText").GetText();
    return Format("{0} {1}|{2}", text, fill("loweredImage"), fill("raisedImage"));
  }

  // The team is copied into a model of its own, so a test can change its team while the transition
  // runs. With blocks false the routine ends without waiting for the bars.
  RoutineHandle Move(const TeamModel& team, bool blocks = true) {
    return Panel().Routines().Start(Panel().TransitionToModel(std::make_shared<TeamModel>(team), blocks));
  }
};

TEST_F(PanelTest, ItTellsAllThatThereIsToTellOfATeam) {
  const TeamModel team = FullTeam();
  SetTeam("enemyPanel", team);
  Client().Step(2);
  // Other texts may be on the screen too; these must be among them.
  EXPECT_THAT(Client().Texts(),
              IsSupersetOf(std::vector<std::string>{team.name, "12,345", "12", "35%", "+25%", "+100%", "−10%"}));
  EXPECT_EQ(Client().SpriteOf("enemyPanel/trophyFactionIcon"), "art/factions/aurelan");
  EXPECT_EQ(Object("enemyPanel/strikesViewModel").Children().size(), 3);

  // The empty model must clear away what the full team had shown. The trophy row has a switch of
  // its own besides.
  Panel("enemyPanel").SetHideTrophies(true);
  SetTeam("enemyPanel", TeamModel());
  for (const char* const part : {"trophyLayout", "warlordTraitPanel", "tokensViewModel", "strikesViewModel"}) {
    EXPECT_FALSE(Client().IsShown(Format("enemyPanel/{0}", part))) << part;
  }
}

TEST_F(PanelTest, TheWarlordIsDimWhereHeCannotComeFromTheDeck) {
  TeamModel team = FullTeam();
  // Holds the team by reference and applies it anew at each call, so the changes made between the
  // calls count. Bright means the default colour, without a tint.
  const auto is_bright = [&] {
    SetTeam("playerPanel", team);
    return The<Image>("playerPanel/warlordImage").GetColour() == Colour();
  };
  EXPECT_TRUE(is_bright());
  // A warlord who is on the board already is dim. The empty place beside him has to be passed
  // over.
  team.active_cards = {nullptr, team.warlord};
  EXPECT_FALSE(is_bright());
  team.active_cards.clear();
  team.warlord = std::make_shared<CardModel>();
  EXPECT_FALSE(is_bright()) << "He is dead.";
  team.warlord = nullptr;
  EXPECT_FALSE(is_bright());
}

TEST_F(PanelTest, WhatHasNotChangedCostsNothing) {
  SetTeam("playerPanel", FullTeam());
  Client().StepFor(1s);
  // A copy with equal values at another address: the panel must compare contents, not pointers.
  // The second before it lets the first model settle.
  const TeamModel same = *Panel().Model();
  const auto& stage = Get<Stage>();
  const std::uint64_t revision = stage.Revision();
  // The name plate's model is held to see that it stays the same object and is not rebuilt with
  // equal contents.
  const Shared<NamePlateModel> plate = The<NamePlateViewModel>("playerPanel/playerNamePlate").Model();
  SetTeam("playerPanel", same);
  EXPECT_EQ(stage.Revision(), revision);
  EXPECT_EQ(The<NamePlateViewModel>("playerPanel/playerNamePlate").Model(), plate);
}

TEST_F(PanelTest, WhatIsPressedExplainsItself) {
  SetTeam("playerPanel", FullTeam());
  Panel().WarlordClicked().Subscribe([this] { diary_.Note("shows the warlord"); }).AddTo(Panel().Lifetime());
  Client().Step(2);
  Client().Click("playerPanel/warlordImage");
  Client().Click("playerPanel/showTraitDetailsButton");
  Panel().TriggerWarlordSpecialRuleAnim();
  EXPECT_EQ(diary_.Take(), "shows the warlord, explains WL_AURELAN, battle_warlord_rule_activate");

  // Holding opens the tooltip and letting go clears it, hence two notes for each bar. The number
  // is the percentage as a plain integer, 0.9 giving -10, with a hyphen where the label has a
  // minus sign.
  Client().Hold("playerPanel/meleeBoostBar", 300ms);
  Client().Hold("playerPanel/psychicBoostBar", 300ms);
  EXPECT_EQ(diary_.Take(), "TOOLTIP_READY_BARS 25 MELEE_SORT, cleared, TOOLTIP_READY_BARS -10 PSYCHIC_SORT, cleared");
  Buttons().SetAttackButtonsInteractable({Melee});
  Buttons().MeleeAttackButton()->Clicked().Subscribe([this] { diary_.Note("attacks"); }).AddTo(Panel().Lifetime());
  // The same hold on an attack button counts as a click and brings up no tooltip.
  Client().Hold("meleeAttackButton", 300ms);
  EXPECT_EQ(diary_.Take(), "attacks");
}

TEST_F(PanelTest, TokensAreExplainedAsTheyWereWhenThePlayerAsked) {
  TeamModel team = FullTeam();
  SetTeam("playerPanel", team);
  Client().Step(2);
  Client().Click("playerPanel/tokensViewModel");
  // Stops the test here if no dialog was requested, because front() on an empty list below would
  // be undefined.
  ASSERT_EQ(dialogs_.GetDialogStackSceneNames(), std::vector<std::string>{"TokenDisplayPopup"});
  // The panel moves on to 5 tokens after the click. The popup must still read 2/5, so the request
  // has to keep the count of that moment.
  team.tokens->current_tokens = 5;
  SetTeam("playerPanel", team);
  Show(R"(<include file="dialogs/TokenDisplayPopup" name="popup"/>)");
  // The popup is put on the stage by hand and then given to the request's own callback, which
  // fills it.
  dialogs_.requests.front()->parameters.focus(Object("popup"));
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(),
              IsSupersetOf(std::vector<std::string>{team.tokens->title, team.tokens->description, "2/5"}));
  for (const char* const language : {"English", "German"}) {
    Client().SetLanguage(language);
    Client().StepFor(100ms);
    EXPECT_THAT(Client().CrampedTexts(), testing::IsEmpty());
    Client().Screenshot(Format("hud/tokens-{0}.png", language));
  }
}

TEST_F(PanelTest, ABarTellsWhatAnyMultiplierMeans) {
  // The raised half is full at double strength and the lowered half at half strength: 1.25 fills
  // 0.25 of the one, 0.9 fills (1 - 0.9) * 2 = 0.2 of the other. Beyond that the fill stops at 1
  // while the text goes on, up to +999%. Zero, negative values and NaN read as no boost at all.
  const std::pair<float, const char*> cases[] = {
      {1.25f, "+25% 0|0.25"},  {1.125f, "+12% 0|0.13"}, {2, "+100% 0|1"},    {3, "+200% 0|1"}, {1, " 0|0"},
      {0.9f, "−10% 0.2|0"},    {0.5f, "−50% 1|0"},      {0.25f, "−75% 1|0"}, {0, " 0|0"},      {-2, " 0|0"},
      {std::nanf(""), " 0|0"}, {infinity, "+999% 0|1"}};
  for (const auto& [value, says] : cases) {
    TeamModel team;
    team.attack_multipliers.melee = value;
    SetTeam("playerPanel", team);
    EXPECT_EQ(BarSays(), says) << value;
  }
  EXPECT_EQ(diary_.Take(), "") << "It jumps without a sound.";
}

TEST_F(PanelTest, HowStrongAnAttackIsCanBeSeen) {
  // Two places in each half of the bar: green, red, or neither.
  const auto colours = [this] {
    Client().Step();
    std::string colours;
    for (const char* const half : {"loweredImage", "raisedImage"}) {
      const Vec2 middle = Client().PlaceOf(Format("playerPanel/meleeBoostBar/{0}", half));
      // Samples lie 9 pixels to either side of the middle of each half. At 1.5 the left one is
      // green and at 0.75 the right one is red, so the halves fill from opposite sides.
      for (const int x : {-9, 9}) {
        const Pixel pixel = Client().PixelAt(static_cast<int>(middle.x) + x, static_cast<int>(middle.y));
        // A channel must lead by more than 50 to count, so greyish pixels read as neither.
        colours += pixel.green > pixel.red + 50 ? 'G' : pixel.red > pixel.green + 50 ? 'R' : '.';
      }
    }
    return colours;
  };
  for (const auto& [value, shown] :
       {std::pair(2.f, "..GG"), {1.5f, "..G."}, {1.f, "...."}, {0.75f, ".R.."}, {0.5f, "RR.."}}) {
    TeamModel team;
    team.attack_multipliers.melee = value;
    SetTeam("playerPanel", team);
    EXPECT_EQ(colours(), shown) << value;
  }
}

TEST_F(PanelTest, TheBarsMoveTogetherAndThenTheModelIsNew) {
  TeamModel team;
  team.attack_multipliers = {1.5f, 0.75f, 1};
  const RoutineHandle move = Move(team);
  // Both sounds are there before a frame has passed, so the bars start together. The third
  // multiplier stays at 1 and makes none.
  EXPECT_EQ(diary_.Take(), "battle_multiplier_up, battle_multiplier_down");
  Client().StepFor(100ms);
  EXPECT_FALSE(move.HasEnded());
  EXPECT_LT(The<Image>("playerPanel/meleeBoostBar/raisedImage").FillAmount(), 0.5f);
  // The panel keeps its old model until the movement is over. Whoever reads Model() in between
  // gets the state before.
  EXPECT_NE(Panel().Model()->attack_multipliers, team.attack_multipliers);
  Client().StepFor(500ms);
  EXPECT_TRUE(move.HasEnded());
  EXPECT_EQ(BarSays(), "+50% 0|0.5");
  EXPECT_EQ(Panel().Model()->attack_multipliers, team.attack_multipliers);

  team.attack_multipliers.melee = 2;
  EXPECT_TRUE(Move(team, /*blocks=*/false).HasEnded());
  EXPECT_LT(The<Image>("playerPanel/meleeBoostBar/raisedImage").FillAmount(), 0.9f) << "It is still on its way.";
}

TEST_F(PanelTest, ABarFlashesWhenItIsTold) {
  const auto flash = [this] { return The<Image>("playerPanel/meleeBoostBar/activeHighlight").GetColour(); };
  Bar().TriggerHighlight(true);
  Client().Step();
  const Colour better = flash();
  // The second flash comes while the first is still visible and must take over its colour.
  Bar().TriggerHighlight(false);
  Client().Step();
  EXPECT_NE(flash(), better);
  EXPECT_GT(flash().alpha, 0);
  Client().StepFor(1s);
  EXPECT_EQ(flash().alpha, 0);
}

TEST_F(PanelTest, ATransitionEndsWhateverBecomesOfItsParts) {
  const auto hide = [](SceneObject& part) { part.SetActive(false); };
  const auto destroy = [](SceneObject& part) { part.Destroy(); };
  // The plus turns each lambda into a plain function pointer, which gives the list one type.
  // Hiding goes first, because a destroyed part would be missing in the other round.
  for (const auto change : {+hide, +destroy}) {
    for (const auto& [part, strikes] : {std::pair("strikesViewModel", 2), {"meleeBoostBar", 1}, {"buttons", 1}}) {
      TeamModel team = FullTeam();
      SetTeam("playerPanel", team);
      Client().Step();
      team.strikes->strikes = strikes;
      // All multipliers go to 1 so that the bars have a way to go while a part disappears.
      team.attack_multipliers = {1, 1, 1};
      const RoutineHandle move = Move(team);
      Client().StepFor(100ms);
      EXPECT_FALSE(move.HasEnded()) << part;
      // Looked up before the change, since the reference is used again after it.
      const Ref<SceneObject> object = Object(Format("playerPanel/{0}", part));
      change(*object);
      Client().StepFor(2s);
      EXPECT_TRUE(move.HasEnded()) << part;
      EXPECT_EQ(Panel().Model()->strikes, team.strikes) << part;
      object->SetActive(true);
    }
  }
}

TEST_F(PanelTest, StrikesLightUpOneByOne) {
  TeamModel team;
  const auto lit = [this] {
    std::string all;
    for (const SceneObject* const strike : Object("playerPanel/strikesViewModel").Children()) {
      // Strikes outside the layout are left out, so the length of the text is the length of the
      // row.
      if (strike->CountsInLayout()) all += strike->Find("strikeParticle")->IsActive() ? 'x' : '.';
    }
    return all;
  };
  const auto plays = [this] { return The<Animation>("playerPanel/strikesViewModel").IsPlaying(); };
  team.strikes = {1, 3};
  SetTeam("playerPanel", team);
  Client().Step();
  EXPECT_EQ(lit(), "x..");
  // Setting a team puts the lights on without the animation; a transition plays it.
  EXPECT_FALSE(plays());
  team.strikes = {2, 3};
  Move(team);
  EXPECT_TRUE(plays());
  Client().StepFor(1s);
  EXPECT_EQ(lit(), "xx.");
  Move(team);
  EXPECT_FALSE(plays()) << "Nothing is new.";
  // A negative limit gives an empty row, and a huge one stops at ten stones, so a wrong number
  // cannot flood the stage.
  for (const auto& [limit, shown] : {std::pair(2, "xx"), std::pair(-1, ""), std::pair(2'000'000'000, "xx........")}) {
    team.strikes = {2, limit};
    SetTeam("playerPanel", team);
    Client().Step();
    EXPECT_EQ(lit(), shown);
  }
  team.strikes = {1, 4};
  Move(team);
  // No frame has passed since Move. The row has its new length of four, while the lights are still
  // those of the two strikes before.
  EXPECT_EQ(lit(), "xx..") << "All stones are there before the row draws attention to itself.";
}

TEST_F(PanelTest, OnlyTheAttacksThatThereAreAreSeen) {
  Client().Step();
  const auto seen = [this] {
    std::string all;
    for (const char* const part : {"meleeAttackButton", "rangedAttackButton", "enemyPanel/rangedBoostBar"}) {
      all += Client().IsShown(part) ? 'x' : '.';
    }
    return all;
  };
  EXPECT_EQ(seen(), "xxx");
  config_.attacks.OnNext({Melee});
  // Activating every button does not bring back an attack that the configuration has left out.
  Buttons().SetAllButtonsActive(true);
  EXPECT_EQ(seen(), "x..");
  config_.attacks.OnNext({});
  EXPECT_EQ(seen(), "...");
  // The list works both ways: an attack that comes back gets its button and its bar again, without
  // a frame in between.
  config_.attacks.OnNext({Ranged});
  EXPECT_EQ(seen(), ".xx");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
