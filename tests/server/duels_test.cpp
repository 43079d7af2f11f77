/*
 * Lets two members of a clan fight each other: the host opens an invitation, it shows up as a line
 * in the clan chat, the guest joins by its war id, and both follow the battle on streams of their
 * own. Meet goes this way and leaves both answers in matches_, PlayMove moves for whoever is
 * asked, and a Listener counts what one side hears. The tests turn the clock by hand, while calls
 * and streams take real time to arrive, so they wait with Until before they check. Results are
 * read where the clan sees them, in the chat.
 */
#include "api/records/clan_chat.h"
#include "server/world/events.h"

#include "battle_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsEmpty;
using enum Generation;

// The stream on which a player follows the battle.
class Listener {
 public:
  // Joins the battle and begins to listen at once. The generation decides both how the request is
  // encoded and how the messages are read, so one Listener speaks one generation throughout. The
  // match must name a port, as its value is taken unchecked.
  Listener(const FindMatchResponse& match, Generation generation)
      : generation_(generation), channel_(match.server, match.grpc_port.value(), Channel::Security::None) {
    const BattleRequest join = {.generation = generation, .kind = BattleRequest::Join, .join_token = match.join_token};
    stream_ = channel_.Open(MethodOf(join), Encode(join));
    Listen();
  }

  // Also the version that the next batch has to bear: the first is 0, and after five batches 5 is
  // due.
  int states = 0;
  int prompts = 0;  // first generation
  std::optional<int> winner;
  bool is_open = true;

 private:
  // Asks for one message and, when it has come, for the next, so that they are heard in their
  // order. The handlers run on the main thread, the one of the tests, which may therefore read the
  // counters without a lock. They hold on to this object, so it has to stay where it was built.
  void Listen() {
    const auto hear = [this](const IResponseStream::Message& message) {
      // An empty message is the end of the stream. A failure, below, counts as the same, since a
      // server that goes away may cause either.
      if (!message) return void(is_open = false);
      // The type of the content picks the Hear that gets it, so a new kind of message needs an
      // overload of its own before this compiles.
      std::visit([this](const auto& content) { Hear(content); }, *DecodeMessage(generation_, *message));
      Listen();
    };
    next_ = (stream_->Next() | ObserveOnMainThread()).Subscribe(hear, [this](const std::exception_ptr&) {
      is_open = false;
    });
  }
  // Versions must follow each other without a gap or a repeat, from 0 for each new stream. The
  // winner is taken from whichever change sets the end of the battle.
  void Hear(const StateChanged& batch) {
    EXPECT_EQ(batch.version, states++);
    for (const Delta& delta : batch.deltas) {
      if (const Json* const end = delta.to_set.Find("battleEnd")) winner = FromJson<BattleEndState>(*end).winning_team;
    }
  }
  void Hear(const BattleEnd& end) { winner = end.winning_team; }
  // Prompts are counted and not answered; the moves are made by PlayMove.
  void Hear(const MoveRequired&) { ++prompts; }
  void Hear(const PickCardsRequired&) { ++prompts; }

  const Generation generation_;
  Channel channel_;
  Shared<IResponseStream> stream_;
  // Stands last so that it is destroyed first, before the stream it listens to and the channel
  // that carries it.
  Subscription next_;
};

// Rowan invites, and a clanmate of his takes it up.
class DuelsTest : public BattleFixture {
 protected:
  ITamsicApi& Guest() { return As("deletion"); }

  // The newest line comes first, so Chat(1) is the last thing said. It is the guest who reads,
  // which also tells the server that he is there.
  std::vector<ClanMessage> Chat(int count = 10) {
    return Await(Guest().Clans().ListMessages({"", ClanChatSearchDirection::Backward, count})).messages;
  }
  // Any line can be read as any contents, so callers have to look at the type before they rely on
  // the other fields.
  template <class Contents>
  static Contents ContentsOf(const ClanMessage& line) {
    return FromJsonText<Contents>(line.contents.message);
  }
  // Of Rowan's battles.
  std::vector<PvPResultMessageContents> Results() {
    std::vector<PvPResultMessageContents> results;
    for (const ClanMessage& line : Chat()) {
      const auto result = ContentsOf<PvPResultMessageContents>(line);
      // The type is checked first because at(0) would throw for a line that names no players. As
      // Chat brings ten lines, older results are not seen, and the newest is the first in the
      // list.
      if (result.type == ClanMessageType::BattleResult && result.players.at(0).id == "past") results.push_back(result);
    }
    return results;
  }
  // What joins Rowan's battle, once he has invited to it.
  FindMatchRequest AwaitInvitation() {
    PvPRequestMessageContents invitation;
    // Asks again until the last line is an open invitation from the host. The check for deletion
    // matters where a test invites repeatedly: an invitation already withdrawn or taken up must
    // not be mistaken for the new one.
    Until([&] {
      const ClanMessage line = Chat(1).at(0);
      invitation = ContentsOf<PvPRequestMessageContents>(line);
      return invitation.type == ClanMessageType::BattleInvite && line.contents.member_id == "past" && !line.deleted_at;
    });
    return {"deck_friendly", 0, "", invitation.war_id};
  }

  void Meet() {
    // The call of the host stays open until somebody joins. The recording has to live until then,
    // for an invitation goes when its host hangs up.
    const Recording taken(As("past").MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
    const FindMatchRequest join = AwaitInvitation();
    EXPECT_FALSE(taken.HasEnded());
    FindMatchResponse guest = Await(Guest().MatchMaking().JoinFriendlyMatch(join));
    // As a client does that has not heard the answer.
    EXPECT_EQ(Await(Guest().MatchMaking().JoinFriendlyMatch(join)).join_token, guest.join_token);
    Until([&] { return taken.is_completed; });
    // The order is that of the teams, host 0 and guest 1. PlayMove and the tests use the team as
    // the index.
    matches_ = {taken.values.at(0), std::move(guest)};
    EXPECT_EQ(matches_[0].team_index, 0);
    EXPECT_EQ(matches_[1].team_index, 1);
  }
  // By whoever is asked.
  void PlayMove(std::vector<Generation> generations = {Second, Second}) {
    // The state is worked out by playing the recorded moves again from the setup. Somebody must
    // still have to move, so this cannot be called once the battle is over.
    const BattleRecord record = RecordOf(matches_[0]);
    const int team = Battle(record.setup, record.moves).Now().input_required->team_index;
    PlayOn(matches_[team], generations[team]);
  }

  std::vector<FindMatchResponse> matches_;
};

class DuelsOfGenerationsTest : public DuelsTest,
                               public testing::WithParamInterface<std::pair<Generation, Generation>> {};
// Host first, then guest. A host of the second generation with a guest of the first is played in
// the test of the restart.
INSTANTIATE_TEST_SUITE_P(, DuelsOfGenerationsTest,
                         testing::Values(std::pair(First, First), std::pair(First, Second), std::pair(Second, Second)));

TEST_P(DuelsOfGenerationsTest, TwoPlayersFightOneBattleWithOneWinner) {
  const std::vector<Generation> generations = {GetParam().first, GetParam().second};
  Meet();
  Listener host(matches_[0], generations[0]), guest(matches_[1], generations[1]);
  std::optional<int> winner;
  while (!winner) {
    PlayMove(generations);
    const BattleRecord record = RecordOf(matches_[0]);
    // Each player has a record of his own, and after each move both have to tell the same battle.
    EXPECT_EQ(ToJsonText(record.moves), ToJsonText(RecordOf(matches_[1]).moves));
    const Battle battle(record.setup, record.moves);
    // One batch is expected for each state in the history: if it holds five, both must have heard
    // the versions 0 to 4. Waiting here also keeps the next move from overtaking the listeners.
    const int states = static_cast<int>(battle.History().size());
    Until([&] { return host.states == states && guest.states == states; });
    if (const auto& end = battle.Now().battle_end) winner = end->winning_team;
  }
  // The end may be a message of its own, so having heard all states does not yet mean having heard
  // the winner.
  Until([&] { return host.winner && guest.winner; });
  EXPECT_EQ(host.winner, winner);
  EXPECT_EQ(guest.winner, winner);
  EXPECT_EQ(host.prompts > 0, generations[0] == First);

  const std::vector<PvPResultMessageContents> results = Results();
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0].winning_team_index, winner);
  EXPECT_EQ(results[0].players.at(0).id, "past");
  EXPECT_EQ(results[0].players.at(1).id, "deletion");

  for (const FindMatchResponse& match : matches_) {
    // Both players leave, and each match is gone from the book. The one result in the chat must
    // not be joined by a second for this.
    EXPECT_EQ(Send(match, {.kind = BattleRequest::DestroyToken}), "");
    EXPECT_FALSE(Book().FindMatch(match.join_token));
  }
  EXPECT_EQ(Results().size(), 1u);
}

TEST_F(DuelsTest, WhoeverGivesUpOrStaysAwayHasLost) {
  // What the host does, while the guest stays.
  const auto concede = [&] { Send(matches_[0], {.kind = BattleRequest::Concede}); };
  const auto leave = [&] { Send(matches_[0], {.kind = BattleRequest::DestroyToken}); };
  const auto find_another = [&] { Await(As("past").MatchMaking().FindMatch({"deck_war"})); };
  const auto nothing = [] {};
  std::size_t battles = 0;
  for (const std::function<void()>& step : std::vector<std::function<void()>>{concede, leave, find_another, nothing}) {
    Meet();
    Listener guest(matches_[1], Second);
    // The guest has to be following the battle before the host does anything, or the step might
    // come too early to be observed.
    Until([&] { return guest.states > 0; });
    step();
    // He answers at once, so that only the time of the other runs out.
    for (int seconds = 0; !guest.winner; ++seconds) {
      ASSERT_LT(seconds, 300);
      const BattleRecord record = RecordOf(matches_[1]);
      const Battle battle(record.setup, record.moves);
      if (battle.Now().input_required && battle.Now().input_required->team_index == 1) PlayOn(matches_[1]);
      time_->Advance(1s);
      loop_.RunFrame();
      std::this_thread::sleep_for(1ms);
    }
    EXPECT_EQ(guest.winner, 1);
    ASSERT_EQ(Results().size(), ++battles);
    // The newest result comes first, so this is the battle just lost by the host.
    EXPECT_EQ(Results()[0].winning_team_index, 1);
  }
}

TEST_F(DuelsTest, ABattleGoesOnAfterARestartForBoth) {
  const std::filesystem::path file = folder_.Path() / "server.json";
  Start(file);
  Meet();
  for (int run = 0; run < 2; ++run) {
    Listener host(matches_[0], Second), guest(matches_[1], First);
    for (int moves = 0; moves < 3; ++moves) PlayMove({Second, First});
    // Three moves in the first run and three more in the second: 3, then 6. Had the restart lost
    // any, the second count would fall short.
    EXPECT_EQ(RecordOf(matches_[1]).moves.size(), 3u * (run + 1));
    // Equal counts alone would already hold at 0 and 0, before anything was heard. In the second
    // run the new listeners count from 0 again, so the server has to repeat the battle from its
    // beginning.
    Until([&] { return host.states == guest.states && host.states > 2; });
    Start(file);
    Until([&] { return !host.is_open && !guest.is_open; });
  }
  // One of them does not come back.
  EXPECT_EQ(Send(matches_[1], {.kind = BattleRequest::Concede}), "");
  Listener late(matches_[0], Second);
  Until([&] { return late.winner.has_value(); });
  EXPECT_EQ(late.winner, 0);
  EXPECT_EQ(Results().size(), 1u);
}

TEST_F(DuelsTest, AnExtraTakesAnInvitationUpOnlyWhenNobodyElseIsThere) {
  const Recording taken(As("past").MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
  // Also makes the guest read the chat. He counts as present from then on, and ten seconds are not
  // enough for an extra to step in.
  AwaitInvitation();
  time_->Advance(10s);
  std::this_thread::sleep_for(250ms);  // for more than one look at the clock
  EXPECT_FALSE(Chat(1)[0].deleted_at);
  EXPECT_FALSE(taken.HasEnded());
  time_->Advance(30s);
  Until([&] { return taken.is_completed; });
  EXPECT_TRUE(SetupOf(taken.values.at(0)).sides[1].plays_by_itself);
  Finish(taken.values[0], true);
  EXPECT_EQ(Results().size(), 1u);

  // With the guest in another battle, the same ten seconds are enough, although he has just read
  // the chat.
  Await(Guest().MatchMaking().FindMatch({"deck_war"}));
  const Recording taken_at_once(As("past").MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
  AwaitInvitation();
  time_->Advance(10s);
  Until([&] { return taken_at_once.is_completed; });
}

TEST_F(DuelsTest, TwoWhoInviteAtOnceMeet) {
  const Recording first(As("past").MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
  AwaitInvitation();
  const Recording second(Guest().MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
  Until([&] { return Chat(1)[0].contents.member_id == "deletion"; });
  std::this_thread::sleep_for(250ms);  // for more than one look at the clock
  EXPECT_FALSE(first.HasEnded() || second.HasEnded()) << "one of them may think better of it";
  time_->Advance(10s);
  Until([&] { return first.is_completed && second.is_completed; });
  // Two completed calls could also mean an extra for each. The token shows that they have met each
  // other.
  EXPECT_EQ(RecordOf(first.values.at(0)).opponent_token, second.values.at(0).join_token);
  for (const ClanMessage& line : Chat(2)) EXPECT_TRUE(line.deleted_at);
}

TEST_F(DuelsTest, AnInvitationIsOpenOnlyAsLongAsItsHostWaits) {
  IMatchMakingApi &host = As("past").MatchMaking(), &guest = Guest().MatchMaking();
  const auto expect_gone = [&](const FindMatchRequest& join) {
    Until([&] { return Chat(1)[0].deleted_at.has_value(); });
    EXPECT_EQ(ErrorOf(guest.JoinFriendlyMatch(join)), "match_not_found");
  };
  // Not sent yet: each recording below sends it anew, and so opens an invitation of its own.
  const auto invite = host.CreateFriendlyMatch({"deck_friendly"});

  std::optional<Recording<FindMatchResponse>> cancelled(invite);
  const FindMatchRequest first = AwaitInvitation();
  EXPECT_EQ(ErrorOf(host.JoinFriendlyMatch(first)), "match_not_found") << "nobody fights himself";
  EXPECT_EQ(ErrorOf(As("solo").MatchMaking().JoinFriendlyMatch(first)), "match_not_found") << "it is for the clan";
  Await(host.CancelFriendlyMatch());
  expect_gone(first);
  EXPECT_FALSE(cancelled->HasEnded()) << "the client hangs up by itself";
  cancelled.reset();

  std::optional<Recording<FindMatchResponse>> abandoned(invite);
  const FindMatchRequest second = AwaitInvitation();
  // Hanging up withdraws the invitation just as cancelling does.
  abandoned.reset();
  expect_gone(second);

  const Recording forgotten(invite);
  const FindMatchRequest third = AwaitInvitation();
  // Sixty seconds in three steps. The guest looks in before each, so that no extra takes the
  // invitation and it really goes unanswered.
  for (int step = 0; step < 3; ++step) {
    Chat();  // the guest is there
    time_->Advance(20s);
  }
  Until([&] { return forgotten.HasEnded(); });
  EXPECT_EQ(CodeOf(forgotten.error), "invitation_unanswered");
  expect_gone(third);
}

TEST_F(DuelsTest, NobodyLosesToTheServerByADeadlineThatHisClientCannotShow) {
  server_.reset();
  server_.emplace(BackendOptions{.time = time_, .battle_generation = First});
  EXPECT_FALSE(SetupOf(Await(As("past").LiveEvents().StartMatch(World::ranked_season, std::nullopt))).turn_seconds);
  EXPECT_FALSE(SetupOf(Await(As("past").MatchMaking().FindMockBattle({"Deadlines", "deck_war"}))).turn_seconds);
  Meet();
  EXPECT_EQ(SetupOf(matches_[0]).turn_seconds, 120) << "Neither keeps the other waiting for ever.";
}

TEST_F(DuelsTest, WhoeverIsSentAwayInvitesNoMore) {
  const Recording invitation(Guest().MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
  Until([&] { return Chat(1)[0].contents.member_id == "deletion"; });
  // Kept from before the ban, since Chat reads as the guest, who is about to be sent away. For the
  // same reason the host reads the chat below.
  const std::string war_id = ContentsOf<PvPRequestMessageContents>(Chat(1)[0]).war_id;
  for (const char* const player : {"deletion", "Quill"}) {
    Await(As("past").Clans().CreateBan({{.member_id = player, .duration_seconds = 0}}));
  }
  EXPECT_EQ(ErrorOf(As("past").MatchMaking().JoinFriendlyMatch({"deck_friendly", 0, "", war_id})), "match_not_found");
  Until([&] { return invitation.HasEnded(); });
  EXPECT_EQ(CodeOf(invitation.error), "match_not_found");
  for (const ClanMessage& line :
       Await(As("past").Clans().ListMessages({"", ClanChatSearchDirection::Backward, 10})).messages) {
    const bool is_invitation = ContentsOf<PvPRequestMessageContents>(line).type == ClanMessageType::BattleInvite;
    EXPECT_TRUE(line.deleted_at || !is_invitation) << line.contents.member_id;
  }
}

TEST_F(DuelsTest, WhoeverGoesToAnotherBattleInvitesNoMore) {
  // This call stays open to the end, so it is the host's joining elsewhere that ends his
  // invitation, and not his hanging up.
  const Recording forgotten(As("past").MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
  const FindMatchRequest first = AwaitInvitation();
  const Recording taken(Guest().MatchMaking().CreateFriendlyMatch({"deck_friendly"}));
  Until([&] { return Chat(1)[0].contents.member_id == "deletion"; });
  Await(As("past").MatchMaking().JoinFriendlyMatch(
      {"deck_friendly", 0, "", ContentsOf<PvPRequestMessageContents>(Chat(1)[0]).war_id}));
  Until([&] { return taken.is_completed; });
  EXPECT_EQ(ErrorOf(Guest().MatchMaking().JoinFriendlyMatch(first)), "match_not_found");
}

TEST_F(DuelsTest, WhatHasBeenTakenUpCannotBeCancelled) {
  IMatchMakingApi& host = As("past").MatchMaking();
  Meet();
  EXPECT_EQ(ErrorOf(host.CancelFriendlyMatch()), "invitation_taken_up");
  // It is left unfinished, which does not stand in the way of the next.
  const Recording next(host.CreateFriendlyMatch({"deck_friendly"}));
  AwaitInvitation();
  EXPECT_EQ(ErrorOf(host.CancelFriendlyMatch()), "none");
}

TEST_F(DuelsTest, ABattleWithAnIdIsOpenToWhoeverKnowsIt) {
  IMatchMakingApi &host = As("past").MatchMaking(), &guest = As("solo").MatchMaking();
  const FindMatchRequest request = {"deck_war", 0, "", "our battle"};
  const auto open = host.CreateFriendlyMatch(request);
  // The call of the host has only been prepared and not sent, so there is nothing to join yet.
  EXPECT_EQ(ErrorOf(guest.JoinFriendlyMatch(request)), "match_not_found");

  // This kind of invitation does not show in the clan chat, so the number of calls the server
  // holds open tells when the host has arrived.
  const auto await_held_calls = [&](int count) { Until([&] { return server_->HeldCalls() == count; }); };
  const Recording taken(open);
  await_held_calls(1);
  const FindMatchResponse match = Await(guest.JoinFriendlyMatch(request));
  Until([&] { return taken.is_completed; });
  EXPECT_EQ(ErrorOf(guest.JoinFriendlyMatch(request)), "match_not_found");
  EXPECT_EQ(RecordOf(match).opponent_token, taken.values.at(0).join_token);
  EXPECT_EQ(Send(match, {.kind = BattleRequest::Concede}), "");
  Listener winner(taken.values[0], Second);
  Until([&] { return winner.winner.has_value(); });
  EXPECT_THAT(Results(), IsEmpty()) << "no clan has seen it begin";

  // An id has one host, who may begin anew.
  const Recording first(open);
  await_held_calls(1);
  EXPECT_EQ(ErrorOf(guest.CreateFriendlyMatch(request)), "match_not_found");
  const Recording second(open);
  // Both calls of the host are held under the one id. The guest is matched with the later, and the
  // earlier stays open without an answer.
  await_held_calls(2);
  Await(guest.JoinFriendlyMatch(request));
  Until([&] { return second.is_completed; });
  EXPECT_FALSE(first.HasEnded());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
