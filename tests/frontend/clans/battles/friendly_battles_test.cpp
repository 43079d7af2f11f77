/*
 * Checks FriendlyBattles from both sides, the player who invites and the one who accepts, with
 * fakes for decks, chat, dialogs and backend. An invitation waits for the deck to be saved, goes
 * to the backend and keeps the dialogs blocked until it is answered, cancelled or given up with
 * the clan. An answer with server and token then turns up in begun_ as battle options. Some tests
 * keep a reference to the invitation's exchange, because Last() moves on once a cancel is sent.
 */
#include "frontend/clans/battles/friendly_battles.h"

#include "battle/connection/i_battle_service.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/request_exception.h"
#include "frontend/clans/battles/battle_request_view_model.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/events/rules/event_rules.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/fake_battle_service.h"
#include "support/fake_clan_chat.h"
#include "support/fake_deck_edit.h"
#include "support/fake_decks.h"
#include "support/fake_dialogs.h"
#include "support/fake_scene_loader.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr char invite[] = "/matchmaking/v1/pvp/create-match", accept[] = "/matchmaking/v1/pvp/join-match",
               cancel[] = "/matchmaking/v1/pvp/cancel-match";
// Both members are needed; the failure test leaves out one at a time.
constexpr char found[] = R"({"server":"here","joinToken":"token"})";

// Hands out empty handles and runs nothing, so no routine plays a part in these tests.
struct NoRoutines final : IRoutineRunner {
  RoutineHandle StartRoutine(Routine) override { return {}; }
};

// Like the real one, it asks for the deck as soon as it is made.
struct Chat final : FakeClanChat, HasNeeds {
  void OnInitialise() override { battles_->HasDeck().Subscribe().AddTo(followed); }

  Need<IFriendlyBattles> battles_{this};
  Subscriptions followed;
};

class FriendlyBattlesTest : public GameStateTest {
 protected:
  FriendlyBattlesTest() { decks_.deck_id_ = "deck_war"; }

  // An empty id means a player who is in no clan.
  void BeIn(const std::string& clan_id) {
    const Shared<PlayerProfile> player = ProfileWith();
    player->clan.emplace().clan.clan_id = clan_id;
    repository.SetPlayerProfile(player);
  }
  // A copy of the latest state, so it has to be asked for again after a change.
  BattleRequestModel Request() const { return *requests_.values.back(); }

  // The order of the members matters: the fakes come before container_, whose bindings hold their
  // addresses, and friendly_ comes before requests_, which subscribes to it.
  FakeBattleService battles_;
  FakeDeckEdit deck_edit_;
  FakeDecks decks_;
  FakeDialogs dialogs_;
  NoRoutines routines_;
  FakeSceneLoader scenes_;
  const Subscription scene_loader_ = services.Bind<ISceneLoader>(&scenes_);
  Container container_{services, Others()};
  const Shared<FriendlyBattles> friendly_ = container_.Resolve<FriendlyBattles>();
  Chat& chat_ = *container_.Resolve<Chat>();
  const Recording<Shared<BattleRequestModel>> requests_{friendly_->CreateBattleRequestModel()};
  const Recording<Shared<BattleStartOptions>> begun_{services.Resolve<IGameStateService>()->StartBattleRequests()};

 private:
  Bindings Others() {
    Bindings others;
    others.Instance(&battles_).As<IBattleService>();
    others.Single<Chat>().As<Chat, IClanChatService>();
    others.Instance(&deck_edit_).As<IDeckEditService>();
    others.Instance(&decks_).As<IDeckService>();
    others.Instance(&dialogs_).As<IDialogService>();
    others.Instance(&routines_).As<IRoutineRunner>();
    others.Single<EventRules>();
    others.Single<FriendlyBattles>().As<FriendlyBattles, IFriendlyBattles>();
    return others;
  }
};

TEST_F(FriendlyBattlesTest, WhoInvitesWaitsUntilSomebodyAccepts) {
  EXPECT_FALSE(Request().is_open);
  Subject<Unit> saved;
  // The save stays open until the test ends it, which shows that the invitation waits for it.
  decks_.save = saved;
  friendly_->Request();
  friendly_->Request();
  EXPECT_TRUE(Request().is_open);
  EXPECT_TRUE(dialogs_.is_blocked);
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "The deck is still being saved.";
  saved.OnNext({});
  // There is one request, although Request was called twice.
  EXPECT_THAT(TakeRequests(), ElementsAre(invite));
  EXPECT_EQ(Last().request.body, R"({"deckName":"deck_friendly","rank":0,"leaderboardId":null,"warId":null})");
  chat_.deadline.Set(Instant() + 60s);
  EXPECT_EQ(Request().deadline, Instant() + 60s);

  // Another dialog is open when the match is found; it must be gone once the battle begins.
  dialogs_.ShowDialog({});
  Last().Answer(found);
  Pass();
  ASSERT_THAT(begun_.values, SizeIs(1));
  const BattleStartOptions& battle = *begun_.values[0];
  // The backend is sent the name "deck_friendly", but the battle starts with the id that the deck
  // service gives.
  EXPECT_EQ(battle.deck_name, "deck_war");
  EXPECT_EQ(battle.game_mode, GameMode::FriendlyPvP);
  EXPECT_TRUE(battle.is_pvp);
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  EXPECT_FALSE(Request().is_open);
  EXPECT_FALSE(dialogs_.is_blocked);
}

TEST_F(FriendlyBattlesTest, AFailureIsToldAndLeavesThePlayerFree) {
  // Both ways are tried with these failures, so an error must free the dialogs for who invites and
  // for who accepts. A code from the backend is passed on as it is; an answer with half of what is
  // needed counts as match_not_found.
  const std::pair<const char*, std::function<void()>> failures[] = {
      {"invalid_deck", [&] { Last().Refuse("invalid_deck"); }},
      {"match_not_found", [&] { Last().Answer(R"({"server":"here"})"); }},
      {"match_not_found", [&] { Last().Answer(R"({"joinToken":"token"})"); }},
  };
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"invite", [&] { friendly_->Request(); }},
      {"accept", [&] { friendly_->Join("w1").Subscribe().AddTo(bound); }},
  };
  for (const auto& [way, begin] : ways) {
    for (const auto& [code, fail] : failures) {
      SCOPED_TRACE(Format("{0}: {1}", way, code));
      begin();
      EXPECT_TRUE(dialogs_.is_blocked);
      fail();
      Pass();
      ASSERT_THAT(errors.reports, SizeIs(1));
      EXPECT_EQ(errors.reports[0].code, code);
      EXPECT_FALSE(dialogs_.is_blocked);
      EXPECT_FALSE(Request().is_open);
      errors.reports.clear();
    }
  }
  EXPECT_THAT(begun_.values, IsEmpty());
}

TEST_F(FriendlyBattlesTest, AnInvitationIsOverOnceTheBackendAgrees) {
  friendly_->Request();
  FakeHttp::Exchange& invitation = Last();
  TakeRequests();
  const auto press_cancel = [&] { Request().on_cancel_clicked(); };

  press_cancel();
  press_cancel();
  EXPECT_THAT(TakeRequests(), ElementsAre(cancel)) << "One at a time.";
  // A refused cancel is reported and leaves the invitation standing, and cancel can be pressed
  // again.
  Last().Refuse("broken");
  Pass();
  EXPECT_THAT(errors.reports, SizeIs(1));
  EXPECT_TRUE(Request().is_open) << "Somebody may still accept.";

  press_cancel();
  // The invitation is dropped when the backend confirms the cancel, not when the button is
  // pressed.
  EXPECT_TRUE(invitation.IsAwaited());
  Last().Answer("{}");
  Pass();
  EXPECT_FALSE(Request().is_open);
  EXPECT_FALSE(dialogs_.is_blocked);
  EXPECT_FALSE(invitation.IsAwaited());

  friendly_->Request();
  EXPECT_TRUE(Request().is_open) << "The player may change his mind.";
}

TEST_F(FriendlyBattlesTest, WhoIsSentAwayWaitsForNobody) {
  BeIn("lanterns");
  friendly_->Request();
  FakeHttp::Exchange& invitation = Last();
  // A new profile with the same clan must change nothing; the empty id after it gives up the
  // invitation.
  BeIn("lanterns");
  EXPECT_TRUE(Request().is_open);
  BeIn("");
  EXPECT_FALSE(Request().is_open);
  EXPECT_FALSE(dialogs_.is_blocked);
  EXPECT_FALSE(invitation.IsAwaited());
}

TEST_F(FriendlyBattlesTest, WhoCancelsTooLateFights) {
  friendly_->Request();
  FakeHttp::Exchange& invitation = Last();
  Request().on_cancel_clicked();
  // With this code the cancel has come too late, which is no error to report, and the pending
  // invitation is left to bring the battle.
  Last().Refuse("invitation_taken_up");
  Pass();
  EXPECT_THAT(errors.reports, IsEmpty());
  invitation.Answer(found);
  Pass();
  EXPECT_THAT(begun_.values, SizeIs(1));
}

TEST_F(FriendlyBattlesTest, WhoAcceptsFightsWhoHasInvited) {
  const Recording joined(friendly_->Join("w1"));
  EXPECT_THAT(TakeRequests(), ElementsAre(accept));
  EXPECT_EQ(Last().request.body, R"({"deckName":"deck_friendly","rank":0,"leaderboardId":null,"warId":"w1"})");
  Last().Answer(found);
  Pass();
  EXPECT_THAT(joined.values, SizeIs(1));
  EXPECT_THAT(begun_.values, SizeIs(1));
}

TEST_F(FriendlyBattlesTest, WhoeverHasNotHeardTheAnswerAsksOnceMore) {
  const Recording joined(friendly_->Join("w1"));
  // After a lost answer the same request goes out again at once, while a refusal is final and is
  // reported.
  Last().Lose();
  EXPECT_THAT(TakeRequests(), ElementsAre(accept, accept));
  Last().Answer(found);
  Pass();
  EXPECT_THAT(begun_.values, SizeIs(1));

  const Recording refused(friendly_->Join("w2"));
  Last().Refuse("match_not_found");
  EXPECT_THAT(TakeRequests(), ElementsAre(accept));
  EXPECT_THAT(errors.reports, SizeIs(1));
}

TEST_F(FriendlyBattlesTest, WhatIsSpecialAboutThemIsExplained) {
  const DeckConfig limit = {.points_limit = 9};
  // An empty DecksConfig is nothing special; a points limit, a card level override or an entry
  // such as "fog" is.
  const std::pair<FriendlyPvpConfigResponse, bool> cases[] = {
      {{}, false},
      {{DecksConfig()}, false},
      {{DecksConfig{limit}}, true},
      {{DecksConfig{{}, {}, CardLevelOverrides{6}}}, true},
      {{{}, {"fog"}}, true},
  };
  const Recording has_modifiers(friendly_->HasModifiers());
  for (const auto& [rules, is_special] : cases) {
    repository.SetFriendlyPvpConfig(rules);
    EXPECT_EQ(has_modifiers.values.back(), is_special);
  }
  friendly_->ShowModifiers();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("EventModifierScreen"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
