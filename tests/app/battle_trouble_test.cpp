/*
 * Puts the client through broken data, lost messages and bad timing, and checks that the player
 * can still move, give up or leave. The tests edit state_ and send copies of it through battles_,
 * which stands in for the server and keeps what the client sends until TakeSent collects it. A
 * battle is opened first, then its join completed, and then states follow with a rising update
 * index. PlayUntil and Leave wrap this for tests that play several battles in a row, and Leave
 * also checks that the speed is back to normal.
 */
#include <limits>

#include <gmock/gmock.h>

#include "battle_flow_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Whatever goes wrong in a battle, the player can go on.
class BattleTroubleTest : public BattleFlowTest {
 protected:
  // Raises the index first, so that the state counts as new, and sends a copy, so that later edits
  // of state_ stay with the test until the next call.
  void Send() {
    ++state_.update_index;
    battles_.states.OnNext(std::make_shared<BattleState>(state_));
  }
  // Replaces the pending request and sends the whole state, so any other edit made to state_
  // before goes out with it. Team 0 is the player.
  void Ask(std::string id, int team, const char* type, const Json& payload) {
    state_.input_required = Share(InputRequired{std::move(id), team, type, payload});
    Send();
  }

  void AskForMove(std::string id, int team) {
    Ask(std::move(id), team, InputRequired::pick_move, ToJson(PickMoveInputPayload{{AttackType::Melee}}));
  }
  // As in active_cards, -1 is an empty slot: cards 1 and 2 are placed, and card 0 is in the hand.
  void AskForCards(std::string id) {
    Ask(std::move(id), 0, InputRequired::pick_cards, ToJson(PickCardsInputPayload{{1, -1, 2}, {0}, 1}));
  }

  // Plays a new battle, in which the server tells this at once, until it is shown.
  void PlayUntil(const char* shown, const std::function<void()>& happen) {
    // Starts from a fresh state, so nothing of the battle before, its end included, is left in the
    // new one.
    state_ = TwoTeams();
    state_.setup_finished = true;
    Open();
    client_->Get<Clock>().SetScale(5);
    battles_.join_completed.OnNext({});
    // This has to send something itself, as nothing is sent here and the wait below would be in
    // vain.
    happen();
    client_->StepUntil([&] { return client_->IsShown(shown); });
  }
  // The speed of the battle stays behind.
  void Leave() {
    client_->Get<IGameStateService>().StartFrontend();
    Reach("To war");
    // PlayUntil has set the speed to 5, so a 1 shows that leaving has reset it.
    EXPECT_EQ(client_->Get<Clock>().Scale(), 1);
  }
};

// Such as the profile, once the wait for a pack is over.
TEST_F(BattleTroubleTest, WhatTheClientFetchesByItselfNeverCoversTheBattle) {
  PlayUntil("meleeAttackButton", [this] { AskForMove("1", 0); });
  client_->Tolerate("network_error");
  // Requests to these paths are refused for as long as the subscription is held.
  Subscription away = SwitchOn({.kind = Fault::Refused, .path = "/players/"});
  const Recording profile(client_->Get<GameStateRepository>().RefreshPlayerProfile());
  // Looks once a second for a whole minute, since the message might come late or not stay.
  for (int second = 0; second < 60; ++second) {
    client_->StepFor(1s);
    ASSERT_FALSE(Shows("No connection"));
  }
  // Assigning an empty subscription drops the old one and so ends the fault.
  away = {};
  // Nobody asks for the profile again, so the request made during the fault has to recover and
  // finish by itself.
  client_->StepUntil([&] { return profile.is_completed; }, 60s);
  Leave();
}

TEST_F(BattleTroubleTest, NonsenseFromTheServerHoldsNobodyUp) {
  constexpr float infinity = std::numeric_limits<float>::infinity();
  // The cases run in one and the same battle, each on a fresh pair of teams. Where an event occurs
  // in several cases it gets a new id, so that the second is not taken for the first.
  const struct {
    const char* nonsense;
    // The last two arguments point into the state: the player's team and its card 1, which is
    // "a1". A case that removes teams must not use them afterwards.
    std::function<void(BattleState& state, TeamState& own, CharacterState& card)> happen;
  } cases[] = {
      {"a move of no team",
       [](auto& state, auto&, auto&) {
         // There are two teams, 0 and 1, so 7 lies past the end of the list.
         state.move_selected = Share(MoveSelected{"1", 7});
       }},
      {"an unknown move",
       [](auto& state, auto&, auto&) {
         state.move_selected = Share(MoveSelected{"2", 1});
       }},
      {"a boost of no team",
       [](auto& state, auto&, auto&) {
         state.end_of_turn_boost = Share(EndOfTurnBoost{"1", 7, {AttackType::Melee}});
       }},
      {"an unknown boost",
       [](auto& state, auto&, auto&) {
         state.end_of_turn_boost = Share(EndOfTurnBoost{"2", 0, {AttackType::Invalid}});
       }},
      {"a boost of much",
       [](auto& state, auto&, auto&) {
         // Nine boosts at once, all for the same attack.
         state.end_of_turn_boost = Share(EndOfTurnBoost{"3", 0, std::vector(9, AttackType::Melee)});
       }},
      {"no team gives up",
       [](auto& state, auto&, auto&) {
         state.team_surrendered = Share(TeamSurrendered{"1", -3});
       }},
      {"a ready for no team",
       [](auto&, auto&, auto& card) {
         card.last_ready = Share(LastReady{"1", 7, AttackType::Melee, 1});
       }},
      {"an unknown ready",
       [](auto&, auto&, auto& card) {
         card.last_ready = Share(LastReady{"2", 0, AttackType::Invalid, infinity});
       }},
      {"multipliers changed by nobody",
       [](auto&, auto& own, auto&) {
         const AttackMultipliersDelta change = {.melee = infinity, .psychic = 0};
         // In turn: an unknown card of an unknown team, no name at all, a known card with an
         // unknown trait, and an entry with nothing in it.
         own.attack_multiplier_modifications =
             Share(AttackMultiplierModifications{"1",
                                                 {{change, change, AttackModificationSource{"nobody", 7, "NOTHING"}},
                                                  {change, change, AttackModificationSource{"", 7}},
                                                  {change, change, AttackModificationSource{"a0", 0, "NOTHING"}},
                                                  {}}});
       }},
      {"multipliers that are none",
       [](auto&, auto& own, auto&) {
         // None of these can be turned into a percentage. Comparisons with NaN are false, so a
         // check for a range can miss it.
         own.attack_multipliers = AttackMultipliers{-infinity, std::nanf(""), infinity};
       }},
      {"an attack on nobody",
       [](auto&, auto&, auto& card) {
         // Two targets are named but no amounts, so the lists differ in length, and the damage is
         // negative.
         card.last_attack = Share(LastAttack{"1", AttackType::Melee, "nobody", -5, {"nobody", ""}, {}});
       }},
      {"an unknown attack",
       [](auto&, auto&, auto& card) {
         // The target exists this time, so the client gets as far as choosing a picture for an
         // attack it does not know.
         card.last_attack = Share(LastAttack{"2", AttackType::Invalid, "b1", 5, {"b1"}, {5}, AttackVisualId{"?", "?"}});
       }},
      {"an unknown effect",
       [](auto&, auto&, auto& card) {
         card.active_traits = {"", "NOTHING"};
         // The effect has one target that does not exist and one that does.
         card.active_effect = Share(ActiveEffect{"1", "NOTHING", "NOTHING", "NOTHING", {{"nobody", "b1"}}, "Nothing"});
       }},
      {"unknown effects",
       [](auto& state, auto& own, auto& card) {
         card.status_effects["NOTHING"] = {.active = true, .counter = -1};
         state.battle_effects["NOTHING"] = {.active = true};
         AttackBarStatusEffects effects;
         effects.melee["NOTHING"] = {.active = true};
         own.attack_bar_status_effects = Share(effects);
       }},
      {"cards that there are not",
       [](auto&, auto& own, auto&) {
         // 17 and -5 are no places in the deck, and -5 is not the -1 of an empty slot either. Card
         // 1 stands in two slots, and there are five entries.
         own.active_cards = {17, -5, 1, 1, 2};
         own.hand = {17, -5};
       }},
      {"cards without names", [](auto&, auto& own, auto&) { own.player_deck[2] = own.player_deck[1] = {}; }},
      {"two cards of one name", [](auto&, auto& own, auto&) { own.player_deck[2].uid = "a1"; }},
      {"counters that are none",
       [](auto&, auto& own, auto&) {
         // This still fits into an int, but twice as much would not, and making one object for
         // each would take forever.
         own.strike_limit = own.max_tokens = own.current_tokens = 2'000'000'000;
         own.strikes = -1;
       }},
      {"no cards", [](auto&, auto& own, auto&) { own = {}; }},
      {"nobody's turn", [](auto& state, auto&, auto&) { state.initiative_team = 9; }},
      {"no context", [](auto& state, auto&, auto&) { state.battle_context = nullptr; }},
      {"no definitions", [](auto& state, auto&, auto&) { state.character_data = nullptr; }},
      {"a third team", [](auto& state, auto&, auto&) { state.teams.push_back(TeamState(state.teams[0])); }},
      {"one team", [](auto& state, auto&, auto&) { state.teams.resize(1); }},
      {"no team", [](auto& state, auto&, auto&) { state.teams.clear(); }},
  };
  Begin();
  for (int id = 0; const auto& [nonsense, happen] : cases) {
    SCOPED_TRACE(nonsense);
    // TwoTeams brings an index of its own. The old one is kept, so that the index goes on rising
    // through the one battle.
    const int index = state_.update_index;
    state_ = TwoTeams();
    state_.setup_finished = true;
    state_.update_index = index;
    happen(state_, state_.teams[0], state_.teams[0].player_deck[1]);
    // Nothing else in the loop sends the state, so the nonsense reaches the client together with
    // this request.
    Require(Format("{0}", ++id));
    // The button can be used only when the client has got past the nonsense.
    client_->StepUntil([&] { return client_->IsUsable("meleeAttackButton"); });
    // Pressed twice, yet one answer may go out: for the third case exactly "3: Melee".
    for (int press = 0; press < 2; ++press) {
      client_->Click("meleeAttackButton");
      client_->Step(10);
    }
    EXPECT_THAT(battles_.TakeSent(), ElementsAre(Format("{0}: Melee", id)));
  }
}

TEST_F(BattleTroubleTest, AnAttackThatIsHiddenIsShownWhereThereIsNoOther) {
  // The configuration offers melee alone, whatever the server allows.
  Enter({.config_overrides = {{R"({"battle":{"availableAttackTypes":["Melee"]}})"}}});
  Begin();
  Require("1", 0, {AttackType::Melee, AttackType::Psychic});
  // Melee is there to choose, so the psychic attack stays hidden although the server allows it.
  EXPECT_FALSE(client_->IsShown("psychicAttackButton"));
  Strike("meleeAttackButton");
  // Now the hidden attack is the one move allowed, and without its button the player would be
  // stuck.
  Require("2", 0, {AttackType::Psychic});
  EXPECT_FALSE(client_->IsShown("rangedAttackButton"));
  Strike("psychicAttackButton");
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("1: Melee", "2: Psychic"));
}

TEST_F(BattleTroubleTest, ThePlayerMayGiveUpWhateverHappensMeanwhile) {
  Begin();
  Require("1");
  client_->Click("surrenderButton");
  client_->StepFor(1s);
  // His time runs out while he thinks about it.
  client_->Get<Clock>().SetScale(1);
  // The request passes to the other team while the question is still open.
  AskForMove("2", 1);
  client_->StepFor(1s);
  client_->Click("confirmButton");
  client_->StepFor(1s);
  // Giving up does not depend on whose turn it is, so the answer counts even now.
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("concede"));

  // While he is told that it is his turn.
  client_->Get<Clock>().SetScale(Clock::max_scale);
  Require("3");
  client_->Click("surrenderButton");
  client_->StepFor(1s);
  client_->Get<Clock>().SetScale(1);
  // A new request of his own starts the announcement, and the confirmation falls into the middle
  // of it.
  AskForMove("4", 0);
  client_->StepUntil([&] { return client_->IsShown("yourTurnViewModel"); });
  client_->Click("confirmButton");
  client_->StepFor(3s);
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("concede"));
  // The wish to give up is on its way, so no attack may be chosen beside it.
  EXPECT_FALSE(client_->IsUsable("meleeAttackButton"));
  // Once that message is lost, the buttons must come back, or he could neither fight nor leave.
  battles_.LoseLast();
  client_->StepUntil([&] { return client_->IsUsable("meleeAttackButton"); });

  // And the question goes when there is nothing left to give up.
  client_->Click("surrenderButton");
  client_->StepFor(1s);
  End();
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("SurrenderConfirmation"));
  // The question was closed by the end of the battle, which must not count as a yes.
  EXPECT_THAT(battles_.TakeSent(), IsEmpty());
  client_->Click("onwardsButton");
}

// When the player can attack, it asks whether he gives up, and then closes that question.
TEST_F(BattleTroubleTest, TheBackKeyDoesNoHarm) {
  Open();
  client_->Get<Clock>().SetScale(1);
  battles_.join_completed.OnNext({});
  // No state has come yet, so the key is pressed while there is nothing to act on.
  client_->Back();
  state_.setup_finished = true;
  Send();
  client_->StepUntil([&] { return client_->IsShown("versus"); });
  client_->Back();
  client_->StepUntil([&] { return !client_->IsShown("versus"); });
  state_.move_selected = Share(MoveSelected{"1", 1, AttackType::Melee});
  Send();
  client_->StepUntil([&] { return client_->IsShown("moveSelectedViewModel"); });
  client_->Back();
  AskForCards("1");
  client_->StepUntil([&] { return client_->IsShown("hand/cards"); });
  client_->Back();
  client_->StepFor(1s);
  // Nothing pressed so far, neither in the opening nor while cards are placed, may have raised the
  // question.
  EXPECT_FALSE(client_->IsShown("SurrenderConfirmation"));
  AskForMove("2", 0);
  client_->StepUntil([&] { return client_->IsShown("yourTurnViewModel"); });
  client_->Back();
  client_->StepUntil([&] { return client_->IsUsable("meleeAttackButton"); });
  // The first press opens the question and the second closes it.
  for (const bool is_asked : {true, false}) {
    client_->Back();
    client_->StepFor(1s);
    EXPECT_EQ(client_->IsShown("SurrenderConfirmation"), is_asked);
  }
  EXPECT_THAT(battles_.TakeSent(), IsEmpty());
  // While the connection is lost, there is nothing but the way out.
  battles_.is_connecting.OnNext(true);
  client_->StepUntil([&] { return client_->IsShown("leaveButton"); });
  client_->Back();
  // Here the key does act, and does what leaving means: it disconnects and does not concede.
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("disconnect"));
}

TEST_F(BattleTroubleTest, ItCanBeLeftAtAnyTime) {
  // Pairs what should be on the screen with the way to bring it there. The functions work on
  // state_ as it is when they are called, after PlayUntil has renewed it.
  const std::pair<const char*, std::function<void()>> moments[] = {
      {"versus", [&] { Send(); }},
      {"WarlordIntro",
       [&] {
         // The introduction is awaited only here, where the record has words for it.
         ChangeRecord(state_, "LORD", [](Character& record) { record.warlord_intro = "Tremble!"; });
         Send();
       }},
      {"yourTurnViewModel", [&] { AskForMove("1", 0); }},
      {"moveSelectedViewModel",
       [&] {
         state_.move_selected = Share(MoveSelected{"1", 1, AttackType::Melee});
         Send();
       }},
      {"hand/cards", [&] { AskForCards("1"); }},
      {"endScreen",
       [&] {
         state_.battle_end = Share(BattleEndState());
         Send();
       }},
  };
  for (const auto& [shown, happen] : moments) {
    SCOPED_TRACE(shown);
    PlayUntil(shown, happen);
    Leave();
  }
}

TEST_F(BattleTroubleTest, TheSpeedOfABattleEndsWithIt) {
  Begin();
  client_->Click("gameSpeedModifier");
  const double speed = client_->Get<Clock>().Scale();
  // One press makes the battle faster, but not three times as fast.
  EXPECT_TRUE(speed > 1 && speed < 3);
  state_.battle_end = Share(BattleEndState());
  Send();
  client_->Step(2);
  // The button may outlast the end by some frames. A press in that time must not carry a higher
  // speed over to the end screen.
  if (client_->IsShown("gameSpeedModifier")) client_->Click("gameSpeedModifier");
  client_->StepUntil([&] { return client_->IsShown("onwardsButton"); });
  EXPECT_EQ(client_->Get<Clock>().Scale(), 1);
}

TEST_F(BattleTroubleTest, ItMayEndInTheMiddleOfAnything) {
  const std::pair<const char*, std::function<void()>> moments[] = {
      {"versus", [&] { Send(); }},
      {"yourTurnViewModel", [&] { AskForMove("1", 0); }},
      {"hand/cards", [&] { AskForCards("1"); }},
      {"opponentsTurnViewModel", [&] { AskForMove("1", 1); }},
  };
  // The end is told in two ways by turns: by a message for "versus" and "hand/cards", and within
  // the state for the two turn announcements.
  for (bool is_told_by_message = true; const auto& [shown, happen] : moments) {
    SCOPED_TRACE(shown);
    PlayUntil(shown, happen);
    if (is_told_by_message) {
      battles_.battle_end.OnNext({});
    } else {
      // A battle that is over asks for nothing, so the request goes in the same update.
      state_.input_required = nullptr;
      state_.battle_end = Share(BattleEndState());
      Send();
    }
    is_told_by_message = !is_told_by_message;
    client_->StepUntil([&] { return client_->IsShown("onwardsButton"); });
    Leave();
  }
}

// To the state in which he has left it.
TEST_F(BattleTroubleTest, WhoComesBackIsAskedAgain) {
  // Present battles ask within the state. Legacy ones send a state without a request and ask
  // through a stream of their own, so both prompts are tried both ways.
  const struct {
    bool is_legacy;
    const char* prompt;
    std::function<void()> ask;
  } cases[] = {
      {false, "availableEffect", [&] { AskForMove("1", 0); }},
      {false, "hand/cards", [&] { AskForCards("1"); }},
      {true, "availableEffect",
       [&] {
         Send();
         battles_.move_required.OnNext({{AttackType::Melee}});
       }},
      {true, "hand/cards",
       [&] {
         Send();
         battles_.pick_cards_required.OnNext({{1, -1, 2}, {0}, 1});
       }},
  };
  for (const auto& [is_legacy, prompt, ask] : cases) {
    SCOPED_TRACE(Format("{0} {1}", is_legacy, prompt));
    // Has to be set before the battle is opened.
    battles_.is_legacy = is_legacy;
    state_ = TwoTeams();
    state_.setup_finished = true;
    // A strike from before he left is already in the first state he gets.
    state_.teams[0].strikes = 1;
    Open(3);
    battles_.join_completed.OnNext({});
    // Two states go ahead, and the one that ask sends is the third, the number given to Open.
    Send();
    Send();
    ask();
    client_->StepUntil([&] { return client_->IsShown(prompt); });
    Leave();
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
