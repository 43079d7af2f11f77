/*
 * Drives the battle HUD through its view models and reads back what a client shows: texts,
 * visibility, colours, hit areas and log lines. Teams, hands and previews are put in with SetTeam,
 * SetHand and SetModel, then frames are stepped where a layout or a movement has to follow.
 * SetHand hands back a counter that tells how often the end of that change was reported. The
 * closing test goes through windows, languages and preview states.
 */
#include "hud_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsEmpty;
using enum AttackType;

TEST_F(HudTest, ThePlayerSeesWhichAttacksThereAreAndWhichOneHeHasChosen) {
  EXPECT_EQ(Attacks(), "");
  BattleButtonsViewModel& buttons = Buttons();
  buttons.Activate();
  // Ranged is passed false here, which is why it is missing from the text below.
  for (const AttackType type : {Melee, Ranged, Psychic}) buttons.SetAttackButtonActive(type, type != Ranged);
  EXPECT_EQ(Attacks(), "melee usable pulsing, psychic usable pulsing");

  buttons.HighlightAttackButton(Melee);
  // The second highlight takes the choice over: melee goes back to plain pulsing, so one attack is
  // chosen at a time.
  buttons.HighlightAttackButton(Psychic);
  EXPECT_EQ(Attacks(), "melee usable pulsing, psychic usable selected pulsing chosen");
  // A reset drops the choice and the pulsing but leaves both attacks usable.
  buttons.ResetAllAttackButtons();
  EXPECT_EQ(Attacks(), "melee usable, psychic usable");
  // The list replaces what was usable before. Melee and psychic drop out, and ranged comes in
  // although the loop above had switched it off.
  buttons.SetAttackButtonsInteractable({Ranged});
  EXPECT_EQ(Attacks(), "ranged usable");

  // While pulsing is not allowed, activating melee leaves the text as it was.
  buttons.AllowPulsing(false);
  buttons.SetAttackButtonActive(Melee, true);
  EXPECT_EQ(Attacks(), "ranged usable");
  buttons.AllowPulsing(true);
  EXPECT_THROW(buttons.SetAttackButtonActive(Invalid, true), std::invalid_argument);
  EXPECT_THROW(buttons.HighlightAttackButton(Invalid), std::invalid_argument);

  buttons.Deactivate();
  EXPECT_FALSE(Client().IsShown("meleeAttackButton") || Client().IsShown("playerPanel/psychicBoostBar"));
  buttons.SetAllButtonsActive(true);
  // If this call ran in full it would hide the melee button again. As a call without effect it
  // leaves standing what SetAllButtonsActive has just shown.
  buttons.Deactivate();  // it is so already
  EXPECT_TRUE(Client().IsShown("meleeAttackButton"));
}

TEST_F(HudTest, OnlyItsButtonsKeepThePointerFromTheBoard) {
  SetTeam("playerPanel", FullTeam());
  Buttons().EnableSurrenderButton(true);
  Buttons().HighlightAttackButton(Melee);
  Client().Step();
  for (const char* const button :
       {"meleeAttackButton", "rangedAttackButton", "psychicAttackButton", "surrenderButton"}) {
    EXPECT_TRUE(Get<Input>().HitAt(Client().PlaceOf(button))) << button;
  }
  for (const char* const part : {"noteText", "enemyPanel", "playerPanel/nameText"}) {
    EXPECT_FALSE(Get<Input>().HitAt(Client().PlaceOf(part))) << part;
  }
  // Even when it is shown, the preview must let the pointer through. It gets a frame of its own
  // before its place is asked for.
  Object("totalDamagePreview").SetActive(true);
  Client().Step();
  EXPECT_FALSE(Get<Input>().HitAt(Client().PlaceOf("totalDamagePreview")));
}

TEST_F(HudTest, ThePreviewTellsTheDamageOfBothSides) {
  Object("totalDamagePreview").SetActive(true);
  // Clears the lines logged so far, because ElementsAre below accepts exactly the two that
  // SetModel writes.
  log_.Take(LogLevel::Info);
  The<TotalDamagePreviewViewModel>("totalDamagePreview")
      .SetModel(std::make_shared<TotalDamagePreviewModel>(
          TotalDamagePreviewModel{13, 1240, BoostState::None, BoostState::Buffed}));
  // The enemy's number and boost come first in each pair of the model. The label groups thousands,
  // 1240 as 1,240, while the log keeps the bare number.
  EXPECT_EQ(Client().TextOf("enemyDamageText"), "13");
  EXPECT_EQ(Client().TextOf("playerDamageText"), "1,240");
  EXPECT_EQ(The<Text>("playerDamageText").GetColour(),
            Get<const CardAttackVisualisationOptions>().buff_highlight_color);
  EXPECT_THAT(log_.Take(LogLevel::Info),
              testing::ElementsAre("TotalDamagePreviewViewModel - enemy damage: 13 - boost: None",
                                   "TotalDamagePreviewViewModel - player damage: 1240 - boost: Buffed"));
}

TEST_F(HudTest, APanelTellsTheNameTheBoostsAndTheTimeThatIsLeft) {
  // The server's clock is set to the same moment the deadline is counted from, so 15 of the 30
  // seconds are left.
  server_clock_.date = Now();
  TeamModel team;
  team.name = "Ilva";
  team.attack_multipliers = {1.25f, 1, 0.9f};
  team.input_deadline = {.duration = 30, .deadline = Now() + 15s};
  SetTeam("playerPanel", team);
  Client().StepFor(300ms);
  EXPECT_EQ(Client().TextOf("playerPanel/nameText"), "Ilva");
  // The text is the distance from 1 in percent: 1.25 gives +25%, 0.9 gives −10%, and exactly 1
  // leaves the label empty.
  EXPECT_EQ(The<Text>("playerPanel/meleeBoostBar/valueText").GetText(), "+25%");
  EXPECT_EQ(The<Text>("playerPanel/rangedBoostBar/valueText").GetText(), "");
  EXPECT_EQ(The<Text>("playerPanel/psychicBoostBar/valueText").GetText(), "−10%");
  EXPECT_EQ(The<CanvasGroup>("playerPanel/inputDeadline").Alpha(), 1);

  team.input_deadline.reset();
  SetTeam("playerPanel", team);
  Client().StepFor(300ms);
  EXPECT_EQ(The<CanvasGroup>("playerPanel/inputDeadline").Alpha(), 0);
}

TEST_F(HudTest, AHandIsDealtAndTakenBackCardByCard) {
  const auto dealt = SetHand(4);
  Client().StepFor(200ms);
  // After 200 ms two of the four cards are out and nothing is reported yet; the report comes with
  // the last card.
  EXPECT_EQ(ShownCards(), 2);
  EXPECT_EQ(*dealt, 0);
  EXPECT_FALSE(Client().IsShown("enemyPanel/meleeBoostBar")) << "The cards need its place.";
  Client().StepFor(1s);
  EXPECT_EQ(ShownCards(), 4);
  EXPECT_EQ(*dealt, 1);
  EXPECT_EQ(*SetHand(4), 1) << "Nothing moves.";

  const auto taken = SetHand(0);
  EXPECT_EQ(*taken, 0);
  Client().StepFor(1s);
  EXPECT_EQ(ShownCards(), 0);
  EXPECT_TRUE(Client().IsShown("enemyPanel/meleeBoostBar"));
  EXPECT_EQ(*taken, 1);
  // Taking the cards back must not report to the one who waited for the deal.
  EXPECT_EQ(*dealt, 1);
}

TEST_F(HudTest, WhoeverWaitsForAHandIsToldOnceWhateverComesBetween) {
  EXPECT_EQ(*SetHand(0), 1) << "There is no card.";
  const auto first = SetHand(5);
  Client().StepFor(200ms);
  // Each change starts while the one before is still moving, and the panel is switched off during
  // the last. All three waiters must still hear of it, and once only.
  const auto second = SetHand(3);
  Client().StepFor(200ms);
  const auto third = SetHand(0);
  Client().StepFor(60ms);
  Object("enemyPanel").SetActive(false);
  EXPECT_EQ(*first, 1);
  EXPECT_EQ(*second, 1);
  EXPECT_EQ(*third, 1);

  // On a hidden panel there is no movement to wait for, so the report comes within the call. The
  // two cards appear once the panel is back.
  EXPECT_EQ(*SetHand(2), 1) << "Nobody sees them.";
  Object("enemyPanel").SetActive(true);
  Client().StepFor(2s);
  EXPECT_EQ(ShownCards(), 2);
  EXPECT_EQ(*first + *second + *third, 3);
}

TEST(TeamHandModelTest, CountsTheCardsOfATeamThatShowsItsHandWhileItDeploys) {
  TeamData data;
  data.show_deploying_hand = true;
  data.customisations.emplace().card_sleeve = "SLEEVE";
  TeamState state;
  state.hand = {3, -1, 0};
  const TeamHandModel hand(data, state, true);
  // The entry -1 is no card but 0 is one, so {3, -1, 0} counts 2. Both the flag in the data and
  // the third argument must be true, or the size is 0.
  EXPECT_EQ(hand.hand_size, 2);
  EXPECT_EQ(hand.card_asset_id, "SLEEVE");
  EXPECT_EQ(TeamHandModel(data, state, false).hand_size, 0);
  data.show_deploying_hand = false;
  EXPECT_EQ(TeamHandModel(data, state, true).hand_size, 0);
}

// Leaves a picture of each, too.
TEST_F(HudTest, AllOfItFitsInEveryWindowAndLanguage) {
  for (const char* const panel : {"playerPanel", "enemyPanel"}) SetTeam(panel, FullTeam());
  Buttons().EnableSurrenderButton(true);
  for (const AttackType type : {Melee, Ranged, Psychic}) Buttons().SetAttackButtonActive(type, type != Psychic);
  The<TotalDamagePreviewViewModel>("totalDamagePreview")
      .SetModel(std::make_shared<TotalDamagePreviewModel>(
          TotalDamagePreviewModel{13, 24, BoostState::None, BoostState::Buffed}));
  for (const Vec2 size : {Vec2{540, 960}, Vec2{540, 1200}, Vec2{900, 1200}, Vec2{1280, 720}}) {
    Client().SetWindowSize(size);
    for (const char* const language : {"English", "German"}) {
      Client().SetLanguage(language);
      for (const bool is_previewing : {false, true}) {
        // Clears the choice left by a previewing round before the buttons are set anew.
        Buttons().ResetAllAttackButtons();
        for (const AttackType type : {Melee, Ranged, Psychic}) Buttons().SetAttackButtonActive(type, type != Psychic);
        if (is_previewing) Buttons().HighlightAttackButton(Melee);
        Object("totalDamagePreview").SetActive(is_previewing);
        // Cards and boost bars share a place in the enemy's panel, so the two rounds lay out one
        // and then the other.
        SetHand(is_previewing ? 7 : 0);
        Get<ILocalisationHelper>().SetLocalisedText(The<Text>("noteText"),
                                                    is_previewing ? "BATTLE_PICK_CARDS" : "BATTLE_PICK_MOVE");
        Client().StepFor(500ms);
        EXPECT_THAT(Client().CrampedTexts(), IsEmpty()) << language << ' ' << size.x;
        Client().Screenshot(Format("hud/{0}-{1}x{2}-{3}.png", language, size.x, size.y, is_previewing));
      }
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
