/*
 * Tests the battle screen with a fake battle service in the server's place. A test changes the
 * state, tells it to the client, presses buttons, and compares what the client sent with what it
 * should have sent. Questions carry an id that comes back in the answer, as in "7: Ranged", and a
 * sent answer can be declared lost. Begin has to come before the first question, except where a
 * test opens the battle itself to try a return or a failed start.
 */
#include <gmock/gmock.h>

#include "frontend/contracts/i_card_viewer_service.h"

#include "battle_flow_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::IsSupersetOf;

TEST_F(BattleFlowTest, WhateverHappensMeanwhileThePlayerIsAskedUntilHeHasAnswered) {
  Begin();
  EXPECT_FALSE(client_->IsUsable("meleeAttackButton"));
  Require("7");
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton") && client_->IsUsable("rangedAttackButton"));
  EXPECT_FALSE(client_->IsUsable("psychicAttackButton"));

  // Another state, with the same question.
  client_->Click("meleeAttackButton");
  // The new state has a higher index but the same question. It must not lock the buttons, nor may
  // the earlier press on melee be sent as an answer.
  state_.teams[1].player_deck[1].wounds->value = 3;
  Tell();
  Strike("rangedAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("7: Ranged"));
  EXPECT_FALSE(client_->IsUsable("rangedAttackButton"));
  // Told once more after it was answered, question 7 must not open again. Only the loss of the
  // answer opens it, and then a different attack may be chosen.
  Tell();
  EXPECT_FALSE(client_->IsUsable("rangedAttackButton"));

  // The answer has not arrived.
  battles_.LoseLast();
  Strike("meleeAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("7: Melee"));
  Require("8", 1);
  EXPECT_FALSE(client_->IsUsable("meleeAttackButton"));
}

TEST_F(BattleFlowTest, TheFiguresOfAnAttackGoWhenThePlayerIsAskedForTheNext) {
  Begin();
  state_.move_selected = std::make_shared<MoveSelected>(MoveSelected{"1", 1, AttackType::Melee});
  Tell();
  EXPECT_TRUE(client_->IsShown("playerTeam/cardAttackText"));
  Require("7");
  client_->StepUntil([&] { return client_->IsUsable("meleeAttackButton"); });
  EXPECT_FALSE(client_->IsShown("playerTeam/cardAttackText"));

  Strike("meleeAttackButton");
  EXPECT_TRUE(client_->IsShown("playerTeam/cardAttackText"));
  // A lost answer asks the player anew without a new state, so the figures must go in this case
  // too.
  battles_.LoseLast();
  client_->StepUntil([&] { return client_->IsUsable("meleeAttackButton"); });
  EXPECT_FALSE(client_->IsShown("playerTeam/cardAttackText"));
}

TEST_F(BattleFlowTest, OnlyWhoHesitatesIsToldToChoose) {
  Begin();
  // Begin leaves the clock at its highest speed, at which the time before the hint could not be
  // told apart from the steps of the screen.
  client_->Get<Clock>().SetScale(1);
  Require("1");
  client_->StepUntil([&] { return client_->IsUsable("meleeAttackButton"); });
  EXPECT_FALSE(client_->IsShown("noteText"));
  client_->StepFor(6s);
  EXPECT_EQ(client_->TextOf("noteText"), "Choose your attack");
  client_->Click("meleeAttackButton");
  EXPECT_FALSE(client_->IsShown("noteText"));
}

TEST_F(BattleFlowTest, WhoChangesHisMindQuicklyIsHeard) {
  Begin();
  Require("1");
  client_->Get<Clock>().SetScale(1);
  // The third press comes at once after the second and does not count as its confirmation, so
  // nothing is sent. Ranged stays chosen, and one later press is enough to send it.
  for (const char* button : {"meleeAttackButton", "rangedAttackButton", "rangedAttackButton"}) client_->Click(button);
  client_->StepFor(2s);
  EXPECT_THAT(battles_.TakeSent(), IsEmpty());
  client_->Click("rangedAttackButton");
  client_->StepFor(1s);
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("1: Ranged"));
}

TEST_F(BattleFlowTest, AllIsShownAndSentInItsOrder) {
  Begin();
  client_->Get<Clock>().SetScale(1);
  // Sounds are noted in the same list as the sent answers and the shown states, so that a single
  // comparison covers the order of all three.
  sounds_.on_event = [this](const char* event) { battles_.Note(event); };
  const auto attack = [](BattleState& state) {
    state.teams[0].player_deck[1].last_attack =
        std::make_shared<LastAttack>(LastAttack{"1", AttackType::Melee, "b1", 5, {"b1"}, {5}});
    // Further down, a change of this value from 4 to 6 is a healing, so it stands for what the
    // card has left and not for what it has lost.
    state.teams[1].player_deck[1].wounds->value = 4;
  };
  // The steps change one and the same state, so their order matters. A card that leaves its place
  // has fallen, unless it is in the hand; -1 marks an empty place. Cards that only change places
  // make no sound.
  const struct {
    const char* news;
    std::function<void(BattleState& state)> happen;
    std::vector<std::string> shown;
  } steps[] = {
      {"a warlord arrives",
       [](auto& state) {
         state.teams[1].active_cards = {1, 0, 2};
       },
       {"battle_card_enter_warlord"}},
      {"a card strikes another", attack, {"battle_attack_melee", "battle_damage"}},
      {"nothing", [](auto&) {}, {}},
      {"a card is healed", [](auto& state) { state.teams[1].player_deck[1].wounds->value = 6; }, {"battle_heal"}},
      {"two change places",
       [](auto& state) {
         state.teams[1].active_cards = {2, 0, 1};
       },
       {}},
      {"one falls",
       [](auto& state) {
         state.teams[1].active_cards = {-1, 0, 1};
       },
       {"battle_death_bodyguard"}},
      {"one goes back to the hand",
       [](auto& state) {
         state.teams[1].active_cards = {-1, 0, -1};
         state.teams[1].hand = {1};
       },
       {}},
      {"and comes again",
       [](auto& state) {
         state.teams[1].active_cards = {1, 0, -1};
       },
       {"battle_card_enter_common"}},
  };
  // All at once, as after a pause of the connection.
  std::vector<std::string> expected;
  for (const auto& [news, happen, shown] : steps) {
    happen(state_);
    ++state_.update_index;
    battles_.states.OnNext(std::make_shared<BattleState>(state_));
    expected.push_back(Format("shown {0}", state_.update_index));
    // The sounds go in before the last entry, because an index is reported only when its state has
    // been shown. For the strike this gives the attack, the damage, and then "shown" with its
    // index.
    expected.insert(expected.end() - 1, shown.begin(), shown.end());
  }
  // The index gives its present value on subscribing, which belongs to the opening and is skipped.
  const Subscription showing =
      (battles_.index | Skip(1)).Subscribe([this](int index) { battles_.Note(Format("shown {0}", index)); });
  Require("5");
  Strike("meleeAttackButton");
  expected.insert(expected.end(), {Format("shown {0}", state_.update_index), "battle_notification", "5: Melee"});
  EXPECT_THAT(battles_.TakeSent(), ElementsAreArray(expected));
}

TEST_F(BattleFlowTest, SomeAttackCanAlwaysBePressed) {
  Begin();
  Require("1", 0, {AttackType::Psychic});
  EXPECT_TRUE(client_->IsUsable("psychicAttackButton"));
  // With no attack allowed, or only an invalid one, melee is offered, since the player could not
  // answer at all otherwise.
  Require("2", 0, {});
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton"));
  Require("3", 0, {AttackType::Invalid});
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton"));
}

TEST_F(BattleFlowTest, WhereThereIsNothingToPickTheCardsStayAsTheyLie) {
  Begin();
  // The client answers this by itself with the cards in their present places. If the answer is
  // lost it is sent again, not within the first second but within three, and surrender stays
  // possible meanwhile.
  RequireCards("3", {{1, -1, 2}, {}, 1});
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("3: [1,-1,2]"));
  battles_.LoseLast();
  client_->StepFor(1s);
  EXPECT_THAT(battles_.TakeSent(), IsEmpty());
  EXPECT_TRUE(client_->IsUsable("surrenderButton"));
  client_->StepFor(2s);
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("3: [1,-1,2]"));
}

TEST_F(BattleFlowTest, ASurrenderIsAskedFirstAndAskedAgainIfItGetsLost) {
  Begin();
  Require("4");
  client_->Click("surrenderButton");
  client_->StepFor(1s);
  // Going back closes the question without sending anything and leaves the attacks usable. Only
  // the confirmation sends the surrender, which then locks them until it is lost.
  client_->Back();
  client_->StepFor(1s);
  EXPECT_THAT(battles_.TakeSent(), IsEmpty());
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton"));
  client_->Click("surrenderButton");
  client_->StepFor(1s);
  client_->Click("confirmButton");
  client_->StepFor(1s);
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("concede"));
  EXPECT_FALSE(client_->IsUsable("meleeAttackButton"));
  battles_.LoseLast();
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton"));
}

TEST_F(BattleFlowTest, TheFirstGenerationAsksByMessages) {
  battles_.is_legacy = true;
  Begin();
  // These messages have no id, so the answer bears "-" in its place. A repeated message must not
  // disturb the question that is already open.
  battles_.move_required.OnNext({{AttackType::Melee}});
  Tell();
  battles_.move_required.OnNext({{AttackType::Melee}});  // repeated, as after coming back
  Strike("meleeAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("-: Melee"));

  battles_.move_required.OnNext({{AttackType::Ranged}});
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsUsable("rangedAttackButton"));
  // Without an id, it is the raised number of strikes that withdraws the question. The state told
  // earlier in this test left it unchanged, and the question stayed open.
  state_.teams[0].strikes = 1;  // the time has run out
  Tell();
  EXPECT_FALSE(client_->IsUsable("rangedAttackButton"));
}

TEST_F(BattleFlowTest, WhoComesBackFindsTheBattleAsItWas) {
  Open(5);
  battles_.join_completed.OnNext({});
  state_.setup_finished = true;
  // The battle was left at 5, so states 0 to 4 are passed over. The 0 among the recorded values is
  // what the index held before.
  for (int index = 0; index < 8; ++index) {
    state_.update_index = index;
    battles_.states.OnNext(std::make_shared<BattleState>(state_));
  }
  const Recording shown(battles_.index);
  client_->StepUntil([&] { return battles_.index.Value() == 7; });
  EXPECT_THAT(shown.values, ElementsAre(0, 5, 6, 7));
  EXPECT_FALSE(client_->IsShown("loadingScreen"));
}

TEST_F(BattleFlowTest, WhoComesBackIsToldThatTheOpponentIsThinking) {
  Open(5);
  battles_.join_completed.OnNext({});
  state_.setup_finished = true;
  // Require raises the index to 5, so the first state to arrive is just the one at which the
  // player returns.
  state_.update_index = 4;
  Require("9", 1);
  client_->StepUntil([&] { return client_->IsShown("opponentsTurnViewModel"); });
}

TEST_F(BattleFlowTest, AServerThatKnowsLessThanWasShownKeepsNobodyWaiting) {
  // The start lies beyond the states the server tells. The client has to show what it gets instead
  // of waiting for state 50.
  Open(50);
  battles_.join_completed.OnNext({});
  state_.setup_finished = true;
  Require("9");
  EXPECT_FALSE(client_->IsShown("loadingScreen"));
  Strike("meleeAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("9: Melee"));
}

// Many a first battle has no third attack.
TEST_F(BattleFlowTest, AttacksAreExplainedAtTheFirstAndTheirBoostsAtTheSecond) {
  Enter({.config_overrides = {{R"({"battle":{"tutorialPopups":["attackTypes","attackDummy","attackBoost"]},
                                   "ftueConfig":{"popupsEnabled":{"attack":true,"endOfRound":true}}})"}}});
  Begin();
  // The names of the popups also serve as ids of the two questions. The second must bring the
  // boosts, although "attackDummy" stands between them in the list.
  for (const char* const popup : {"TutorialAttacksPopup", "TutorialAttackBoost"}) {
    Require(popup);
    client_->StepUntil([&] { return client_->IsShown(popup) && client_->IsUsable("confirmButton"); }, 10s);
    client_->Click("confirmButton");
    Strike("meleeAttackButton");
  }
}

TEST_F(BattleFlowTest, WhatWasExplainedBeforeIsNotExplainedToWhoComesBack) {
  Enter({.config_overrides = {{R"({"battle":{"tutorialPopups":["warlordRules"]},
                                   "ftueConfig":{"popupsEnabled":{"specialRules":true}}})"}}});
  const auto is_explained = [&](int start_index) {
    Open(start_index);
    battles_.join_completed.OnNext({});
    state_ = TwoTeams();
    state_.setup_finished = true;
    state_.teams[0].active_cards = {1, 0, 2};
    // States 4 to 6 lie around the start at 5, and the warlord has cards at his sides in all of
    // them. So the two calls differ only in whether the player comes back, at 5, or begins, at -1.
    for (int index = 4; index < 7; ++index) {
      state_.update_index = index;
      battles_.states.OnNext(std::make_shared<BattleState>(state_));
    }
    client_->StepFor(3s);
    return client_->IsShown("TutorialWarlordRules");
  };
  EXPECT_FALSE(is_explained(5));
  client_->Get<IGameStateService>().StartFrontend();
  Reach("To war");
  EXPECT_TRUE(is_explained(-1));
}

TEST_F(BattleFlowTest, APressedCardIsShownAsItIsInTheBattleOrElseAsThePlayerOwnsIt) {
  struct CardViewer final : ICardViewerService {
    Shared<IDialog> ShowBattleCardViewer(const Shared<CharacterModel>& card, const Shared<const CardModel>&) override {
      shown.push_back(Format("{0} {1}", card->Name("en"), card->num_upgrades));
      return nullptr;
    }
    Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>&) override { return nullptr; }
    Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>&, bool) override { return nullptr; }
    Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>&, bool) override { return nullptr; }

    std::vector<std::string> shown;
  } viewer;
  const Subscription replaced = Replace<ICardViewerService>(viewer);
  state_.teams[0].player_deck[0].upgrade_level = 2;
  Begin();
  client_->Click("playerPanel/warlordImage");
  EXPECT_THAT(viewer.shown, ElementsAre("LORD 2"));
  // With -1 the battle gives no level, so the player's own card is looked up. He has no LORD,
  // which the error shows.
  state_.teams[0].player_deck[0].upgrade_level = -1;
  Tell();
  client_->Click("playerPanel/warlordImage");
  EXPECT_THAT(client_->TakeErrors(),
              ElementsAre(testing::HasSubstr("Can't find character definition for LORD in local database")));
}

TEST_F(BattleFlowTest, TheEndIsShownWithoutTheServer) {
  Begin();
  End();
  battles_.is_connecting.OnNext(true);
  client_->StepFor(4s);
  client_->Click("onwardsButton");
  // TakeSent empties the list, so each step looks only at what was sent since the last.
  client_->StepUntil([&] { return std::ranges::count(battles_.TakeSent(), "completed") > 0; });
}

TEST_F(BattleFlowTest, NobodyDeploysAnyMoreWhenTheBattleHasEnded) {
  state_.battle_context = std::make_shared<BattleContext>(
      BattleContext{.team_data = {{.name = "Mara"}, {.name = "Kolt", .show_deploying_banner = true}}});
  Begin();
  state_.input_required = std::make_shared<InputRequired>(InputRequired{"1", 1, InputRequired::pick_cards});
  Tell();
  EXPECT_TRUE(client_->IsShown("teamDeployingViewModel"));
  // The question to the other team is still in the state, so the end has to outweigh it.
  End();
  EXPECT_FALSE(client_->IsShown("teamDeployingViewModel"));
}

TEST_F(BattleFlowTest, ABattleMayEndBeforeItBegins) {
  Open();
  battles_.join_completed.OnNext({});
  // The setup was never marked as finished, and the way onwards must appear all the same.
  End();
  client_->StepFor(4s);
  client_->Click("onwardsButton");
}

TEST_F(BattleFlowTest, ThereIsAlwaysAWayToTheMenu) {
  Open();
  // Four seconds of connecting are enough for the loading screen to give way to the button. The
  // second half shows the same for a battle that was joined but sends no state.
  battles_.is_connecting.OnNext(true);
  client_->StepFor(4s);
  EXPECT_FALSE(client_->IsShown("loadingScreen"));
  client_->Click("Back to the menu");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("disconnect"));

  // It has joined, and hears nothing.
  battles_.is_connecting.OnNext(false);
  battles_.join_completed.OnNext({});
  client_->StepFor(4s);
  client_->Click("Back to the menu");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("disconnect"));
}

TEST_F(BattleFlowTest, ABattleThatCannotBeJoinedLeadsToTheMenu) {
  // Has to be set before Open, during which the client joins.
  battles_.join = Fail<Unit>(NotImplementedError());
  Open();
  client_->StepUntil([&] { return Shows("Continue"); });
  EXPECT_FALSE(client_->TakeErrors().empty());
  client_->StepFor(1s);
  client_->Click("Continue");
  Reach("To war");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
