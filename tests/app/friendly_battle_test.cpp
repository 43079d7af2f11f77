/*
 * Plays friendly battles between the client under test and a second one without a screen, both on
 * the same local server. The second player reads the chat and joins matches through the API, and
 * answers the prompts of a battle with the move that Advise gives. His calls are waited for by
 * stepping the first client, so both advance in one loop. The tests take an invitation through its
 * possible ends: accepted by either side, left unanswered, or called off.
 */
#include <gmock/gmock.h>

#include "api/i_clans_api.h"
#include "battle/connection/state/battle_state.h"
#include "battle/install.h"
#include "engine/input/input.h"
#include "engine/reactive/reactive.h"
#include "foundation/files/i_debug_traffic_serialiser.h"
#include "foundation/types/constants.h"
#include "server/battle/battle.h"
#include "support/fake_scene_loader.h"
#include "support/game_state.h"

#include "battle_walk_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// Fills the place of the traffic log and drops what it is given.
struct NoTraffic final : IDebugTrafficSerialiser {
  void Close() override {}
  void Received(AnyValue, std::string_view) override {}
  void Sent(AnyValue, std::string_view) override {}
};

// Another player with a client of his own, but without a screen. He fights as the server would advise him.
class Opponent {
 public:
  // The address has to be set before the login, which is waited for here. Prompts are listened to
  // only after a battle has been joined.
  Opponent(Driver& host, const LocalServer& server, std::string_view player)
      : host_(host), client_(http_, Services(host)) {
    client_.client.provider.SetAPIRoot(server.Address());
    Ask(client_.client.provider.Login(LocalPlayers::TokenOf(player), std::nullopt));
    battle_.JoinCompleted().Subscribe([this] { Listen(); }).AddTo(subscriptions_);
  }

  ITamsicApi& Api() { return client_.client.api; }

  // Steps the host until the call has ended, with a limit of one minute. An error of the call is
  // thrown again here, and at(0) throws if the call ended without a value.
  template <class T>
  T Ask(const Observable<T>& call) {
    const Recording answer(call);
    host_.StepUntil([&] { return answer.HasEnded(); }, 1min);
    if (answer.error) std::rethrow_exception(answer.error);
    return answer.values.at(0);
  }

  // Asks the server anew each time, for a page of a single message. An empty chat makes at(0)
  // throw.
  ClanMessage NewestMessage() {
    return Ask(Api().Clans().ListMessages({"", ClanChatSearchDirection::Backward, 1})).messages.at(0);
  }

  // Does not wait for the join. JoinCompleted starts the listening, and from then on he plays
  // whenever the host is stepped.
  void Fight(const FindMatchResponse& match) { battle_.JoinBattle(match, false).Subscribe().AddTo(subscriptions_); }

  // Counts the prompts he has answered, so that a test can wait for real play on both sides.
  int moves = 0;

 private:
  Bindings Services(const Driver& host) {
    ComponentTypes types;
    Installation all(types);
    InstallBattle(all);
    all.Instance(&no_traffic_).As<IDebugTrafficSerialiser>();
    all.Instance(&no_scenes_).As<ISceneLoader>();
    all.Instance(&host.Get<Input>());
    return all;
  }

  void Listen() {
    const auto answer = [this](const Shared<const BattleState>& state) {
      const Shared<const InputRequired>& prompt = state->input_required;
      // States without a prompt, or with one for the other team, are not his to answer.
      if (!prompt || prompt->team_index != battle_.PlayerTeamIndex()) return;
      const BattleMove move = Advise(*state, *prompt);
      ++moves;
      move.kind == BattleMove::Kind::Attack ? battle_.PerformAttack(prompt->id, move.attack, [] {})
                                            : battle_.PickCards(prompt->id, move.cards, [] {});
    };
    (battle_.BattleState() | ObserveOnMainThread()).Subscribe(answer).AddTo(subscriptions_);
  }

  Driver& host_;
  NoTraffic no_traffic_;
  FakeSceneLoader no_scenes_;
  HttpClient http_;
  GameClient client_;
  IBattleService& battle_ = *client_.services.Resolve<IBattleService>();
  // Declared last and so destroyed first, before the battle service that the callbacks use.
  Subscriptions subscriptions_;
};

class FriendlyBattleTest : public BattleWalkTest {
 protected:
  void SetUp() override {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}}});
    client_->StepFor(2s);
    DeclineOffer();
    OpenChat();
    // He has a deck for it.
    opponent_.emplace(*client_, client_->Get<LocalCluster>().GetServer(), LocalPlayers::to_be_deleted);
  }
  // The opponent keeps a reference to the client and has to go before it.
  void TearDown() override {
    opponent_.reset();
    client_.reset();
  }

  void OpenChat() {
    client_->Click("tabs/MainGuildControl");
    client_->StepUntil([&] { return client_->IsShown("friendlyBattleButton"); });
    client_->StepFor(1s);
  }
  // Until the other player can read it.
  void Invite() {
    client_->Click("friendlyBattleButton");
    client_->StepFor(500ms);
    client_->Click("requestBattleButton");
    client_->StepUntil([&] { return client_->IsShown("requestCountdown"); });
  }

  std::optional<Opponent> opponent_;
};

TEST_F(FriendlyBattleTest, TwoMembersFightOnOneBoardAndTheChatTellsWhoHasWon) {
  Invite();
  // The invitation travels as JSON within a chat message. Its war_id ties the opponent's request
  // to this battle.
  const auto invitation = FromJsonText<PvPRequestMessageContents>(opponent_->NewestMessage().contents.message);
  const FindMatchRequest request = {DeckType::friendly_pvp, 0, "", invitation.war_id};
  opponent_->Fight(opponent_->Ask(opponent_->Api().MatchMaking().JoinFriendlyMatch(request)));
  AwaitChoice();
  while (opponent_->moves < 2) Choose();
  // The host gives up, so the chat must name the opponent as the winner.
  Surrender();
  Reach("Ember has won a friendly battle.");
}

TEST_F(FriendlyBattleTest, AnInvitationIsAcceptedInTheChatAlsoByWhoWasAboutToInvite) {
  client_->Click("friendlyBattleButton");
  // This call is recorded and not asked, because it ends only when the invitation is accepted
  // further down. Ask would wait for it here.
  const Recording match(opponent_->Api().MatchMaking().CreateFriendlyMatch({DeckType::friendly_pvp}));
  const char* const text = "Ember is looking for a friendly battle.";
  client_->StepUntil([&] { return client_->IsShown(text); });
  // A name of its own lets the path below pick the button of this very message.
  client_->Find(text).Parent()->SetName("invitation");
  client_->StepFor(500ms);
  // The dialog for inviting is still open when the other invitation is accepted.
  EXPECT_TRUE(client_->IsShown("requestBattleButton"));
  client_->Click("invitation/acceptButton");
  client_->StepUntil([&] { return match.HasEnded(); });
  opponent_->Fight(match.values.at(0));
  AwaitChoice();
}

TEST_F(FriendlyBattleTest, ThatNobodyHadTimeIsNoFault) {
  Invite();
  // Looks at most ten times, 10 s apart, so it gives up after 100 s.
  for (int look = 0; look < 10 && !client_->IsShown("InvitationUnanswered"); ++look) {
    opponent_->NewestMessage();  // he is there, and so no extra comes
    client_->StepFor(10s);
  }
  EXPECT_TRUE(Shows("Nobody had time"));
  EXPECT_FALSE(client_->IsShown("instanceIdLabel"));
  // Each error taken must be the expected one. An empty list would pass too.
  EXPECT_THAT(client_->TakeErrors(), testing::Each(testing::HasSubstr("invitation_unanswered")));
  client_->Click("All right");
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsUsable("friendlyBattleButton"));
}

TEST_F(FriendlyBattleTest, TheBackKeyCallsOffAnInvitation) {
  Invite();
  EXPECT_FALSE(opponent_->NewestMessage().deleted_at);
  client_->Back();
  client_->StepUntil([&] { return !client_->IsShown("requestDialog"); });
  // The mark on the message shows that the server knows of the withdrawal, and not only the
  // dialog.
  EXPECT_TRUE(opponent_->NewestMessage().deleted_at);
  client_->Click("tabs/MainBattleControl");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
