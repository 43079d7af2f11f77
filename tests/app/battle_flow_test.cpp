#include <gmock/gmock.h>

#include "foundation/audio/i_audio_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/fake_battle_service.h"
#include "support/two_teams.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

struct SoundLog final : IAudioService {
  void TriggerEvent(int event_id) override { heard.push_back(event_id); }
  bool Heard(std::string_view event) const { return std::ranges::count(heard, HashAudioEventId(event)) > 0; }

  std::vector<int> heard;
};

// The real screen of a battle, to which the test plays the server.
class BattleFlowTest : public GameTest {
 protected:
  void SetUp() override {
    LaunchIntoMenu();
    bindings_.Add(Replace<IBattleService>(battles_));
    bindings_.Add(Replace<IAudioService>(sounds_));
  }

  void TearDown() override {
    bindings_.Clear();
    client_.reset();
  }

  void Open(int start_index = -1) {
    const auto options = std::make_shared<BattleStartOptions>("deck_war", FindMatchResponse{.version = "2"},
                                                              GameMode::War, false, false, start_index);
    client_->Get<IGameStateService>().StartBattle(options);
    client_->StepUntil([&] { return client_->Get<Scenes>().Find("Battle"); });
    client_->Get<Clock>().SetScale(Clock::max_scale);
    battles_.options.OnNext(options);
    client_->StepUntil([&] { return !battles_.TakeSent().empty(); });
  }

  // As far as the first state.
  void Begin() {
    Open();
    battles_.join_completed.OnNext({});
    state_.setup_finished = true;
    Tell();
  }

  // The next state, and what follows from it.
  void Tell() {
    ++state_.update_index;
    battles_.states.OnNext(std::make_shared<BattleState>(state_));
    client_->StepUntil([&] { return battles_.index.Value() == state_.update_index; });
    client_->Step(3);
  }

  void Require(std::string id, int team = 0,
               std::vector<AttackType> attacks = {AttackType::Melee, AttackType::Ranged}) {
    state_.input_required = std::make_shared<InputRequired>(
        InputRequired{std::move(id), team, InputRequired::pick_move, ToJson(PickMoveInputPayload{std::move(attacks)})});
    Tell();
  }

  void RequireCards(std::string id, PickCardsInputPayload payload) {
    state_.input_required =
        std::make_shared<InputRequired>(InputRequired{std::move(id), 0, InputRequired::pick_cards, ToJson(payload)});
    Tell();
  }

  // Twice, as it takes.
  void Strike(const char* button) {
    client_->StepUntil([&] { return client_->IsUsable(button); });
    client_->Click(button);
    client_->StepFor(1s);
    client_->Click(button);
    client_->Step(3);
  }

  FakeBattleService battles_;
  SoundLog sounds_;
  Subscriptions bindings_;
  BattleState state_ = TwoTeams();
};

TEST_F(BattleFlowTest, WhateverHappensMeanwhileThePlayerIsAskedUntilHeHasAnswered) {
  Begin();
  EXPECT_FALSE(client_->IsUsable("meleeAttackButton"));
  Require("7");
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton") && client_->IsUsable("rangedAttackButton"));
  EXPECT_FALSE(client_->IsUsable("psychicAttackButton"));

  // Another state, with the same question.
  client_->Click("meleeAttackButton");
  state_.teams[1].player_deck[1].wounds->value = 3;
  Tell();
  Strike("rangedAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("7: Ranged"));
  EXPECT_FALSE(client_->IsUsable("rangedAttackButton"));
  Tell();
  EXPECT_FALSE(client_->IsUsable("rangedAttackButton"));

  // The answer has not arrived.
  battles_.LoseLast();
  Strike("meleeAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("7: Melee"));
  Require("8", 1);
  EXPECT_FALSE(client_->IsUsable("meleeAttackButton"));
}

TEST_F(BattleFlowTest, WhoChangesHisMindQuicklyIsHeard) {
  Begin();
  Require("1");
  client_->Get<Clock>().SetScale(1);
  for (const char* button : {"meleeAttackButton", "rangedAttackButton", "rangedAttackButton"}) client_->Click(button);
  client_->StepFor(2s);
  EXPECT_THAT(battles_.TakeSent(), IsEmpty());
  client_->Click("rangedAttackButton");
  client_->StepFor(1s);
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("1: Ranged"));
}

TEST_F(BattleFlowTest, SomeAttackCanAlwaysBePressed) {
  Begin();
  Require("1", 0, {AttackType::Psychic});
  EXPECT_TRUE(client_->IsUsable("psychicAttackButton"));
  Require("2", 0, {});
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton"));
}

TEST_F(BattleFlowTest, WhereThereIsNothingToPickTheCardsStayAsTheyLie) {
  Begin();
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
  battles_.move_required.OnNext({{AttackType::Melee}});
  Tell();
  battles_.move_required.OnNext({{AttackType::Melee}});  // repeated, as after coming back
  Strike("meleeAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("-: Melee"));

  battles_.move_required.OnNext({{AttackType::Ranged}});
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsUsable("rangedAttackButton"));
  state_.teams[0].strikes = 1;  // the time has run out
  Tell();
  EXPECT_FALSE(client_->IsUsable("rangedAttackButton"));
}

TEST_F(BattleFlowTest, WhoComesBackFindsTheBattleAsItWas) {
  Open(5);
  battles_.join_completed.OnNext({});
  state_.setup_finished = true;
  for (int index = 0; index < 8; ++index) {
    state_.update_index = index;
    battles_.states.OnNext(std::make_shared<BattleState>(state_));
  }
  const Recording shown(battles_.index);
  client_->StepUntil([&] { return battles_.index.Value() == 7; });
  EXPECT_THAT(shown.values, ElementsAre(0, 5, 6, 7));
  EXPECT_FALSE(client_->IsShown("loadingScreen"));
}

TEST_F(BattleFlowTest, AServerThatKnowsLessThanWasShownKeepsNobodyWaiting) {
  Open(50);
  battles_.join_completed.OnNext({});
  state_.setup_finished = true;
  Require("9");
  EXPECT_FALSE(client_->IsShown("loadingScreen"));
  Strike("meleeAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("9: Melee"));
}

TEST_F(BattleFlowTest, ThereIsAlwaysAWayToTheMenu) {
  Open();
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
  battles_.join = Fail<Unit>(NotImplementedError());
  Open();
  client_->StepUntil([&] { return Shows("Continue"); });
  EXPECT_FALSE(client_->TakeErrors().empty());
  client_->StepFor(1s);
  client_->Click("Continue");
  Reach("To battle");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
