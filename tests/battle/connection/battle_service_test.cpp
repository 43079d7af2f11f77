/*
 * Plays whole battles through the real service and the real server, over a cable that can be cut,
 * jammed or unplugged. A match is put into the book, Join() starts it, and the service's streams
 * fill the fixture's states, prompt and end on the main thread. Answer() sends moves back, and at
 * the end the states heard are compared with a replay of the moves in the book. Test time moves
 * only when a helper passes it, so pauses and timeouts can be measured. Some tests put a scripted
 * server in place of the real one.
 */
#include "battle/connection/battle_service.h"

#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/random/random.h"
#include "engine/reactive/reactive.h"
#include "engine/rpc/rpc_server.h"
#include "engine/text/errors.h"
#include "foundation/files/i_debug_traffic_serialiser.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_service.h"
#include "server/battle/i_match_book.h"
#include "server/battle_server.h"
#include "support/battles.h"
#include "support/cable.h"
#include "support/frames.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using enum Generation;

// Keeps the matches in memory and can run out of room on demand. NoteMove() and Settle() each use
// up one unit of room and throw when none is left, while finding and forgetting are free. The
// mutex lets a test read a match while the server is at work on it.
class MemoryMatchBook final : public IMatchBook {
 public:
  std::string Add(BattleRecord record) {
    const std::lock_guard lock(mutex_);
    const std::string token = Format("token{0}", ++count_);
    records_[token] = std::move(record);
    return token;
  }
  std::optional<BattleRecord> FindMatch(const std::string& token) override {
    const std::lock_guard lock(mutex_);
    return records_.contains(token) ? std::optional(records_[token]) : std::nullopt;
  }
  void NoteMove(const std::string& token, const BattleMove& move) override {
    // Comes before the move is added, so a write that fails leaves the moves as they were.
    TakeRoom();
    const std::lock_guard lock(mutex_);
    records_.at(token).moves.push_back(move);
  }
  BattleEndPayload Settle(const std::string&, const BattleEndState&) override {
    // Nothing is stored here, but room is charged so that settling can fail just as a move can.
    TakeRoom();
    return payload;
  }
  void Forget(const std::string& token) override {
    const std::lock_guard lock(mutex_);
    records_.erase(token);
  }

  const BattleEndPayload payload = {{{.trophy_delta = -15}, {.trophy_delta = 30, .trophy_faction = Faction::Vharn}}};
  // How often something can still be written.
  static constexpr int plenty = 1'000'000;
  std::atomic<int> room = plenty;

 private:
  void TakeRoom() {
    if (room <= 0) throw std::runtime_error("No space left on device");
    --room;
  }

  std::mutex mutex_;
  std::map<std::string, BattleRecord> records_;
  int count_ = 0;
};

// Turns traffic into log lines that a test can search, such as "received BattleEnd" for what came
// in, or the operation followed by its JSON for what went out.
struct TrafficBook final : IDebugTrafficSerialiser {
  void Close() override {}
  void Received(AnyValue, std::string_view operation) override { book.InfoFormat("received {0}", operation); }
  void Sent(AnyValue info, std::string_view operation) override {
    book.InfoFormat("{0} {1}", operation, info.ToJson());
  }

  LogBook book;
};

struct ReleaseDevice final : IDevice {
  DeviceFacts Facts() const override { return {}; }
};

// The real service and the real server, with a cable between them. It listens as the battle's screen does.
class BattleServiceTest : public GameStateTest {
 protected:
  BattleServiceTest() {
    Bind<IGameLogger>(log_);
    Bind<IDebugTrafficSerialiser>(traffic_);
    Bind<IGameStateService>(game_state_);
    Bind(input_);
    Bind<IDevice>(device_);
    services.Inject(service_);
    // Runs Listen() each time a join completes, so joins_ counts battles entered and not the
    // reconnections within one.
    service_.JoinCompleted().Subscribe([this] { Listen(); }).AddTo(subscriptions_);
    Hear(
        service_.IsConnecting(), [this](bool is_on) { attempts_ += is_connecting_ = is_on; }, subscriptions_);
  }

  // Moves the values to the main thread before they are handled, so the fixture's fields need no
  // lock.
  template <class T, class Handle>
  static void Hear(const Observable<T>& stream, Handle handle, Subscriptions& owner) {
    (stream | ObserveOnMainThread()).Subscribe(handle).AddTo(owner);
  }

  void Listen() {
    ++joins_;
    // Prompts of the first generation come as messages of their own. They are given an empty id
    // here, which Answer() later turns into no id at all.
    const auto ask = [this](const char* type, Json payload) {
      prompt_ = InputRequired{"", service_.PlayerTeamIndex(), type, payload};
    };
    const auto show = [this](const Shared<const BattleState>& state) {
      states_.push_back(*state);
      // A new state makes the earlier prompt void. Only a prompt for the player's own team is
      // taken over, so prompt_ stays empty while the opponent is asked.
      prompt_.reset();
      const Shared<const InputRequired>& prompt = state->input_required;
      if (prompt && prompt->team_index == service_.PlayerTeamIndex()) prompt_ = *prompt;
      if (state->battle_end) end_ = *state->battle_end;
    };
    Hear(service_.BattleState(), show, scene_);
    Hear(
        service_.MoveRequired(),
        [ask](auto& message) { ask("pick_move", ToJson(PickMoveInputPayload::FromMessage(message))); }, scene_);
    Hear(
        service_.PickCardsRequired(),
        [ask](auto& message) { ask("pick_cards", ToJson(PickCardsInputPayload::FromMessage(message))); }, scene_);
    Hear(
        service_.BattleEnd(), [this](auto& message) { end_ = BattleEndState::FromMessage(message); }, scene_);
  }

  // The stronger side wins.
  FindMatchResponse Match(Generation generation, int team = 0, bool is_stronger = true) {
    BattleRecord record = {
        {7, {SideOf(Faction::Vharn, is_stronger ? 12 : 0, false), SideOf(Faction::Ossuan, is_stronger ? 0 : 12, true)}},
        team};
    // The first side made is the player's. For team 1 the two change places, so is_stronger speaks
    // of the player whichever index they have.
    if (team == 1) std::swap(record.setup.sides[0], record.setup.sides[1]);
    token_ = book_.Add(record);
    // Matches of one generation share a cable. The map does not move its elements, so cable_ stays
    // valid when another generation is added.
    cable_ = &cables_.try_emplace(generation, server_.PortFor(generation)).first->second;
    return {"127.0.0.1", "2.0", token_, {}, cable_->Port(), true, team};
  }

  void Join(const FindMatchResponse& match, bool is_reconnecting = false) {
    // The handlers of the last battle go first, so that none of them can write into the lists
    // emptied below.
    scene_.Clear();
    states_.clear();
    prompt_.reset();
    end_.reset();
    join_.emplace(service_.JoinBattle(match, is_reconnecting));
  }

  // Time stands still.
  void Await(const std::function<bool()>& condition) {
    // Runs frames without moving the test clock. The exception carries the log lines that Logged()
    // has gathered so far.
    if (!RunFramesUntil(loop_, condition))
      throw std::runtime_error("It has not happened. " + testing::PrintToString(lines_));
  }
  // Returns how much time it took.
  Duration PassUntil(const std::function<bool()>& condition) {
    const Duration start = time_->Elapsed();
    // The condition is checked after each frame, and only if it does not hold does the clock move
    // on by 20 ms. The result is therefore a multiple of 20 ms, and 0 if it held at the first
    // check.
    Await([&] {
      loop_.RunFrame();
      return condition() || (time_->Advance(20ms), false);
    });
    return time_->Elapsed() - start;
  }
  Duration PassUntilNextAttempt() {
    // The count is taken before time passes, so an attempt that is already under way does not
    // satisfy it.
    return PassUntil([this, before = attempts_] { return attempts_ > before; });
  }
  // A server of the first generation repeats the open prompt.
  Duration PassUntilRejoined() {
    // The old prompt is dropped so that waiting for one below means the repeated one has come. In
    // the second generation the prompt heard before the loss stays open, and must be kept.
    if (service_.UseLegacyInput()) prompt_.reset();
    const Duration pause = PassUntilNextAttempt();
    Await([this] { return !is_connecting_ && prompt_; });
    return pause;
  }
  void AwaitPrompt() {
    Await([this] {
      // Asked again on every check, because the opponent may have several turns before the player
      // is asked.
      server_.StopThinking();
      return prompt_ || end_;
    });
  }
  // Until the other side is asked, and the player knows all that came before.
  void AwaitThinking() {
    Await([this] {
      const Battle battle = Replay();
      // Works only while the battle is open: a finished one requires no input, and there would be
      // nothing to read the team from.
      return battle.Now().input_required->team_index != service_.PlayerTeamIndex() &&
             states_.size() == battle.History().size();
    });
  }
  void AwaitMenu() {
    Await([this] { return !menus_.values.empty(); });
    // The list is emptied as it is checked, so each call expects exactly one new request for the
    // menu.
    EXPECT_THAT(std::exchange(menus_.values, {}), SizeIs(1));
    EXPECT_FALSE(is_connecting_);
  }

  // Waits for a prompt and sends the advised move for it. By default an error fails the test, so a
  // test that expects moves to get lost passes a callback of its own.
  void Answer(IBattleService::ErrorCallback on_error = [] { ADD_FAILURE() << "The move has failed."; }) {
    AwaitPrompt();
    // Taken out so that a prompt is answered once; the next AwaitPrompt() then waits for a new
    // one.
    const InputRequired prompt = *std::exchange(prompt_, std::nullopt);
    const BattleMove move = Advise(states_.back(), prompt);
    const auto id = prompt.id.empty() ? std::nullopt : std::optional(prompt.id);
    move.kind == BattleMove::Kind::Attack ? service_.PerformAttack(id, move.attack, on_error)
                                          : service_.PickCards(id, move.cards, on_error);
  }

  // Rebuilds the battle from the setup and moves in the book, as the measure of what should have
  // been heard. It throws once the match has been forgotten.
  Battle Replay() {
    const BattleRecord record = book_.FindMatch(token_).value();
    return Battle(record.setup, record.moves);
  }

  // Every state must have been heard once, just as the server had it.
  void PlayToTheEnd() {
    for (AwaitPrompt(); !end_; AwaitPrompt()) Answer();
    const Battle replay = Replay();
    BattleEndState end = *replay.Now().battle_end;
    // The replay does not know the payload, which the book adds when the battle is settled.
    end.payload = book_.payload;
    EXPECT_EQ(ToJsonText(end_), ToJsonText(end));
    ASSERT_EQ(states_.size(), replay.History().size());
    for (BattleState expected : replay.History()) {
      const BattleState& heard = states_[expected.update_index];
      if (expected.battle_end) expected.battle_end = std::make_shared<BattleEndState>(end);
      // In the first generation prompts and the end travel as separate messages, so the states
      // themselves carry neither.
      if (service_.UseLegacyInput()) expected.input_required = nullptr, expected.battle_end = nullptr;
      ASSERT_EQ(heard.update_index, expected.update_index);
      ASSERT_TRUE(heard == expected) << ToJsonText(heard) << '\n' << ToJsonText(expected);
    }
  }

  // How many lines of the log so far contain this.
  int Logged(std::string_view fragment) {
    // Take() empties the log, so the lines are moved to lines_ and counts add up over the whole
    // test. A second event of a kind is awaited as 2, not as 1. Lines about delta updates are left
    // out.
    for (std::string& line : log_.Take(LogLevel::Info)) {
      if (line.find("delta update") == line.npos) lines_.push_back(std::move(line));
    }
    return std::ranges::count_if(lines_, [&](const std::string& line) { return line.find(fragment) != line.npos; });
  }

  MemoryMatchBook book_;
  // Declared after the book it refers to, so it is destroyed before it.
  BattleServer server_{book_, time_};
  std::map<Generation, Cable> cables_;
  Cable* cable_ = nullptr;
  std::string token_;

  LogBook log_;
  std::vector<std::string> lines_;
  TrafficBook traffic_;
  GameStateService game_state_;
  Recording<Unit> menus_{game_state_.StartFrontendRequests()};
  Input input_{loop_};
  ReleaseDevice device_;
  BattleService service_;

  std::optional<Recording<Unit>> join_;
  int joins_ = 0, attempts_ = 0;
  bool is_connecting_ = false;
  std::vector<BattleState> states_;
  std::optional<InputRequired> prompt_;
  std::optional<BattleEndState> end_;
  // Declared last and so destroyed first: the handlers are gone before the fields they write to.
  Subscriptions subscriptions_, scene_;
};

// Runs each of its tests twice, once per protocol generation; the name of the generation becomes
// part of the name of the test.
class EitherGenerationTest : public BattleServiceTest, public testing::WithParamInterface<Generation> {};
INSTANTIATE_TEST_SUITE_P(, EitherGenerationTest, testing::Values(First, Second),
                         [](const auto& info) { return NameOf(info.param); });

TEST_P(EitherGenerationTest, BattlesArePlayedToTheirEndAndLeadBackToTheMenu) {
  for (const auto& [team, wins] : {std::pair(0, true), {1, false}, {1, true}}) {
    Join(Match(GetParam(), team, wins));
    PlayToTheEnd();
    EXPECT_TRUE(join_->is_completed);
    EXPECT_EQ(service_.UseLegacyInput(), GetParam() == First);
    EXPECT_EQ(std::pair(service_.PlayerTeamIndex(), service_.EnemyTeamIndex()), std::pair(team, 1 - team));
    EXPECT_EQ(end_->winning_team, wins ? team : 1 - team);
    // The end alone does not lead to the menu; that takes BattleCompleted() below.
    EXPECT_THAT(menus_.values, IsEmpty());

    service_.BattleCompleted();
    AwaitMenu();
    // Once the end is acknowledged, the server no longer keeps the match.
    EXPECT_FALSE(book_.FindMatch(token_));
  }
  EXPECT_THAT(log_.Take(), IsEmpty());
  EXPECT_THAT(errors.reports, IsEmpty());
  // Three battles took three joins and three attempts, so no connection was lost and made anew.
  EXPECT_EQ(std::pair(joins_, attempts_), std::pair(3, 3));
  const std::vector<std::string> traffic = traffic_.book.Take(LogLevel::Info);
  EXPECT_THAT(traffic, testing::AllOf(Contains("Move \"Melee\""), Contains(testing::StartsWith("PickCards ["))));
  // The first generation sends the end as a message of its own, once for each of the three
  // battles; the second tells it within the state.
  EXPECT_THAT(traffic, Contains("received BattleEnd").Times(GetParam() == First ? 3 : 0));
}

TEST_P(EitherGenerationTest, ThePlayerConcedes) {
  Join(Match(GetParam()));
  AwaitPrompt();
  // The open prompt is dropped because PlayToTheEnd() would otherwise answer it instead of waiting
  // for the end.
  prompt_.reset();
  service_.ConcedeGame(nullptr);
  PlayToTheEnd();
  EXPECT_EQ(states_.back().team_surrendered->team, 0);
  EXPECT_EQ(end_->winning_team, 1);
}

TEST_P(EitherGenerationTest, WhileTheOpponentThinksThePlayerIsNotAskedButMayGoAndComeBackOrConcede) {
  Join(Match(GetParam()));
  Answer([] {});  // the server has it when the cable is cut, but may not have confirmed it
  AwaitThinking();
  EXPECT_FALSE(prompt_);
  cable_->Cut();
  PassUntilNextAttempt();
  Answer();
  AwaitThinking();
  service_.ConcedeGame(nullptr);
  Await([this] { return end_.has_value(); });  // before the opponent has thought, and asks again
  PlayToTheEnd();
  EXPECT_EQ(states_.back().team_surrendered->team, 0);
  // The reconnection after the cut does not count as another join.
  EXPECT_EQ(joins_, 1);
}

TEST_P(EitherGenerationTest, HoweverTheConnectionIsLostThePlayerIsBackWithNothingLostOrRepeated) {
  Join(Match(GetParam(), 0, false));
  Subscription fault;
  const std::function<void()> mishaps[] = {
      [&] { cable_->Cut(); },
      [&] { cable_->Jam(); },
      [&] {
        fault = server_.SwitchOn({BattleFault::Unanswered, BattleRequest::Echo, 1});
      },
      [&] { server_.EndStreams({RpcCode::Unavailable}); },
      [&] {
        server_.EndStreams({RpcCode::Internal, "Received RST_STREAM"});
      },
  };
  // The first join logs one success and each of the five mishaps one more, so the expected counts
  // run from 2 to 6.
  for (int count = 1; const auto& mishap : mishaps) {
    Answer([] {});
    AwaitPrompt();
    mishap();
    // Time is measured up to the next attempt, which must not begin sooner than two seconds after
    // the loss.
    EXPECT_GE(PassUntilRejoined(), 2s);
    EXPECT_EQ(Logged("JoinBattle succeeded."), ++count);
  }
  PlayToTheEnd();
  EXPECT_EQ(joins_, 1);
  EXPECT_EQ(Logged("Out of order"), 0);
  EXPECT_THAT(menus_.values, IsEmpty());
  EXPECT_THAT(errors.reports, IsEmpty());
}

// Be it a move of the player or one of the server.
TEST_P(EitherGenerationTest, WhatAFullDiskCannotKeepHasNotHappenedAndTheBattleGoesOnOnceThereIsRoom) {
  Join(Match(GetParam()));
  for (AwaitPrompt(); !end_; AwaitPrompt()) {
    const InputRequired asked = *prompt_;
    const std::size_t moves = book_.FindMatch(token_)->moves.size();
    bool has_failed = false;
    // Without room the book throws on the player's move. The move must be reported as failed, the
    // number of moves must stay as it was, and the service must connect again.
    book_.room = 0;
    Answer([&] { has_failed = true; });
    PassUntilNextAttempt();
    EXPECT_TRUE(has_failed);
    EXPECT_EQ(book_.FindMatch(token_)->moves.size(), moves);
    book_.room = book_.plenty;
    // Answer() took the prompt out, and only a server of the first generation repeats it, so for
    // the second it is put back by hand.
    if (!service_.UseLegacyInput()) prompt_ = asked;
    Await([this] { return !is_connecting_ && prompt_; });
    Answer();
    Await([&] { return book_.FindMatch(token_)->moves.size() > moves; });
    const Shared<const InputRequired> next = Replay().Now().input_required;
    // The second half of the round is for the server's own move, so it is skipped if the battle is
    // over or the player is asked next.
    if (!next || next->team_index == service_.PlayerTeamIndex()) continue;
    // Now the opponent's move finds no room, which also costs the connection.
    book_.room = 0;
    server_.StopThinking();
    PassUntilNextAttempt();
    book_.room = book_.plenty;
  }
  PlayToTheEnd();
  EXPECT_THAT(menus_.values, IsEmpty());
}

TEST_P(EitherGenerationTest, TheEndThatAFullDiskCannotKeepIsToldOnceThereIsRoom) {
  Join(Match(GetParam()));
  AwaitPrompt();
  // The surrender brings room from 1 to 0, so Settle() then throws and the end cannot be told yet.
  book_.room = 1;  // for the surrender alone
  service_.ConcedeGame(nullptr);
  PassUntilNextAttempt();
  EXPECT_FALSE(end_);
  book_.room = book_.plenty;
  PassUntil([this] { return end_.has_value(); });
  EXPECT_EQ(end_->winning_team, 1);
}

TEST_P(EitherGenerationTest, AMoveThatFailsIsToldAndCanBeMadeAgain) {
  int failures = 0;
  // A callback on any other thread adds 0, and the counts expected below would not be reached.
  const auto count = [&] { failures += loop_.IsMainThread(); };
  service_.PerformAttack("1", AttackType::Melee, count);
  EXPECT_EQ(std::pair(failures, Logged("No battle has been joined.")), std::pair(1, 1));

  Join(Match(GetParam()));
  AwaitPrompt();
  // This pick is turned down by the server, which makes the second failure.
  service_.PickCards(prompt_->id, {5, 5, 5}, count);
  Await([&] { return failures == 2; });
  cable_->Cut();
  // Waits until the service has noticed the cut, so that the surrender meets a lost connection.
  Await([&] { return Logged("is cancelled (OperationCanceledException)."); });
  service_.ConcedeGame(count);
  Await([&] { return failures == 3; });

  PassUntilRejoined();
  PlayToTheEnd();
}

TEST_P(EitherGenerationTest, WhatTheServerRefusesEndsTheBattleAndIsToldIfItNamesTheOccurrence) {
  FindMatchResponse stranger = Match(GetParam());
  // The book has no match under this token, so the join itself is refused.
  stranger.join_token = "forged";
  Join(stranger);
  AwaitMenu();
  ASSERT_THAT(errors.reports, SizeIs(1));
  EXPECT_EQ(errors.reports[0].code, "battle_not_found");

  const auto end_with = [&](const RpcStatus& status) {
    Join(Match(GetParam()));
    AwaitPrompt();
    server_.EndStreams(status);
    AwaitMenu();
  };
  end_with({RpcCode::Internal, "Out of dice", {{"zvk-error-code", "no_dice"}, {"zvk-error-instance", "4711"}}});
  // The status has a code but no instance, so it ends the battle without a report, as do the three
  // below.
  end_with({RpcCode::DeadlineExceeded, "Too slow", {{"zvk-error-code", "unnamed"}}});
  for (const RpcCode code : {RpcCode::NotFound, RpcCode::InvalidArgument, RpcCode::FailedPrecondition}) {
    end_with({code, "No such battle"});
  }
  // One report is from the forged token and one from the status with an instance.
  ASSERT_THAT(errors.reports, SizeIs(2));
  EXPECT_THAT(errors.reports[1], testing::FieldsAre("4711", "no_dice", HasSubstr("Out of dice"), std::nullopt));
  // The forged join, the two named errors and the three plain codes make six endings, none of them
  // cancelled by the service itself.
  EXPECT_EQ(Logged("IsCancellationRequested = False"), 6);
}

TEST_P(EitherGenerationTest, AStreamThatStaysOpenAfterTheEndIsLeftTwentySecondsLater) {
  // The server ignores the acknowledgement, so the stream stays open and only the timeout can end
  // it.
  const Subscription fault = server_.SwitchOn({BattleFault::Ignored, BattleRequest::DestroyToken});
  Join(Match(GetParam()));
  PlayToTheEnd();
  service_.BattleCompleted();
  // Stops one millisecond short, to show that the limit is exactly 20 seconds.
  Pass(20s - 1ms);
  EXPECT_EQ(Logged("battle end timed out"), 0);
  Pass(1ms);
  EXPECT_EQ(Logged("battle end timed out"), 1);
  AwaitMenu();
  // True, because here the service itself gives up the stream instead of the server ending it.
  EXPECT_EQ(Logged("IsCancellationRequested = True"), 1);
}

TEST_P(EitherGenerationTest, ABattleWhoseEndCannotBeAcknowledgedIsLeftAtOnce) {
  const Subscription fault =
      server_.SwitchOn({BattleFault::Refused, BattleRequest::DestroyToken, {}, {RpcCode::Unavailable}});
  Join(Match(GetParam()));
  PlayToTheEnd();
  service_.SetLatestBattleIndex(states_.back().update_index);
  service_.BattleCompleted();
  AwaitMenu();
  // A new subscriber hears the current value alone, and leaving the battle has set that back to 0.
  EXPECT_THAT(Recording(service_.LatestBattleIndex()).values, ElementsAre(0));
}

TEST_P(EitherGenerationTest, AJoinThatIsNotAnsweredOrAProbeThatFailsIsTriedAgain) {
  // The first probe alone is refused, while joins stay unanswered until the fault is disposed of
  // below.
  const Subscription probe = server_.SwitchOn({BattleFault::Refused, BattleRequest::Echo, 1, {RpcCode::Internal}});
  Subscription join = server_.SwitchOn({BattleFault::Unanswered, BattleRequest::Join});
  Join(Match(GetParam()));
  EXPECT_GE(PassUntil([&] { return Logged("JoinBattle failed.") == 2; }), 6s);
  EXPECT_THAT(states_, IsEmpty());

  join.Dispose();
  PassUntilNextAttempt();
  PlayToTheEnd();
}

TEST_P(EitherGenerationTest, ABattleCanBeLeftAtAnyMomentAndTheNextJoinedAtOnce) {
  // The fixed seed makes the same choices in each run, though the threads may still interleave
  // differently.
  Random random(1);
  for (int round = 0; round < 60; ++round) {
    Join(Match(random.Whole(0, 3) == 0 ? Second : GetParam()));
    // Later rounds may run longer, so the battle is left at different stages, from the first
    // connection to the middle of play.
    for (int frame = random.Whole(0, round); frame > 0; --frame) {
      // Sleeps in real time so that the server's threads get on between the frames.
      std::this_thread::sleep_for(300us);
      Pass();
      if (prompt_) Answer([] {});
    }
    // Every third round calls neither, so that the next join has to replace a battle that is still
    // running.
    if (round % 3 == 1) service_.Dispose();
    if (round % 3 == 2) service_.Disconnect();
  }
  Join(Match(GetParam()));
  PlayToTheEnd();
  EXPECT_THAT(menus_.values, IsEmpty());
  EXPECT_THAT(errors.reports, IsEmpty());

  // Disposing ends the battle silently, whereas Disconnect() also asks for the menu.
  service_.Dispose();
  Pass();
  EXPECT_THAT(menus_.values, IsEmpty());
}

TEST_F(BattleServiceTest, AProbeThatIsNotAnsweredLeavesTheSecondGenerationUnlessThatTurnsOutWrong) {
  std::atomic<int> probes = 0;
  // The first probe gets no answer, and later ones are called unimplemented, as is any other
  // method except the join of the first generation. The first attempt thus assumes the second
  // generation and fails, and the next probe corrects that.
  RpcServer old(0, [&](const ServerCall& call) {
    if (call.Method() == "/games.orvik.vaultor.Vaultor/JoinBattle") return call.SendHeaders();
    if (!call.Method().ends_with("/Echo") || probes++ > 0) call.Finish({RpcCode::Unimplemented});
  });
  Join({"127.0.0.1", "2", "token", {}, old.Port(), true});
  Await([&] { return probes == 1; });
  Pass(2s);
  Await([&] { return Logged("Received error") == 1; });
  EXPECT_FALSE(service_.UseLegacyInput());

  PassUntilNextAttempt();
  Await([&] { return !is_connecting_; });
  EXPECT_TRUE(service_.UseLegacyInput());
  EXPECT_THAT(menus_.values, IsEmpty());
}

TEST_F(BattleServiceTest, ASlowServerIsGivenMoreTimeWithEachAttempt) {
  std::mutex mutex;
  std::vector<ServerCall> joins;
  // Probes are answered at once, but joins are only put aside, so the test decides when they are
  // answered.
  RpcServer slow(0, [&](const ServerCall& call) {
    const std::lock_guard lock(mutex);
    if (!call.Method().ends_with("/Echo")) return joins.push_back(call);
    call.Write("");
    call.Finish();
  });
  // The temporary lock lives until the end of the whole expression, so the size is read under it.
  const auto count = [&] { return std::lock_guard(mutex), joins.size(); };
  Join({"127.0.0.1", "2", "token", {}, slow.Port(), true});
  Await([&] { return count() == 1; });
  PassUntilNextAttempt();
  Await([&] { return count() == 2; });
  // Three seconds into the second attempt the join is still open, so headers sent now complete it.
  Pass(3s);
  joins[1].SendHeaders();
  Await([&] { return joins_ == 1; });
}

TEST_F(BattleServiceTest, AServerOutOfReachIsWaitedForButNotByAPlayerWhoComesBack) {
  const FindMatchResponse match = Match(Second);
  cable_->is_unplugged = true;
  Join(match, true);
  // A player who comes back is let go to the menu after ten seconds or more, with an error report,
  // instead of waiting on.
  EXPECT_GE(PassUntil([&] { return !menus_.values.empty(); }), 10s);
  AwaitMenu();
  ASSERT_THAT(errors.reports, SizeIs(1));
  // The server was not reached, so the id of the occurrence has to come from this side.
  EXPECT_THAT(errors.reports[0], testing::FieldsAre(testing::Optional(SizeIs(36)), "battle_reconnect_failed",
                                                    "Failed to reconnect to battle", std::nullopt));
  EXPECT_FALSE(join_->HasEnded());

  Join(match);
  // Logged() counts from the start of the test, so failures of the reconnecting player above would
  // be included.
  PassUntil([&] { return Logged("Exception in ConnectAsync.") == 3; });
  cable_->is_unplugged = false;
  PassUntilNextAttempt();
  PlayToTheEnd();
  EXPECT_THAT(errors.reports, SizeIs(1));
}

TEST_F(BattleServiceTest, AServerThatIsTooOldIsRefusedAndOneWithoutAPortLeadsToTheMenu) {
  // The part before the dot must be a whole number of at least 2 that fits its type. The error is
  // there as soon as Join() returns, before a frame has run.
  for (const char* const version : {"1.9", "abc", "", ".2", "2x.0", "-3", "99999999999"}) {
    Join({.version = version});
    EXPECT_TRUE(join_->error && ErrorAs<NotImplementedError>(join_->error)) << version;
  }
  EXPECT_EQ(Logged("start pumpworker"), 0);
  // These versions are new enough, but no port is given, so the service asks for the menu and the
  // join neither completes nor fails.
  for (const char* const version : {"2.0", "10"}) {
    Join({.version = version});
    AwaitMenu();
    EXPECT_FALSE(join_->HasEnded());
  }
  EXPECT_EQ(Logged("No supported protocol for battle"), 2);
  EXPECT_EQ(std::pair(service_.PlayerTeamIndex(), service_.EnemyTeamIndex()), std::pair(0, 1));
}

TEST_F(BattleServiceTest, PingsAreMeasuredAndEvenARefusedOneKeepsTheConnection) {
  std::mutex mutex;
  std::vector<ServerCall> pings;
  RpcServer slow(0, [&](const ServerCall& call) {
    const std::lock_guard lock(mutex);
    // Pings are put aside for answer() to reply to; the join gets its headers at once.
    call.Method().ends_with("/Echo") ? pings.push_back(call) : call.SendHeaders();
  });
  // Waits for the ping of that number, lets the given time pass and only then replies, so that
  // time is what should be measured.
  const auto answer = [&](std::size_t number, Duration after, RpcCode code) {
    Await([&] { return std::lock_guard(mutex), pings.size() > number; });
    Pass(after);
    const std::lock_guard lock(mutex);
    pings[number].Write("");
    pings[number].Finish({code});
  };
  const Recording times(service_.ConnectionPing());
  Join({"127.0.0.1", "2", "token", {}, slow.Port(), true});
  answer(0, 0s, RpcCode::Ok);
  Await([&] { return joins_ == 1; });
  Pass(5s);
  answer(1, 4999ms, RpcCode::Internal);
  Await([&] { return times.values.size() == 2; });
  // With the 4999 ms before it this makes 5 s since the second ping, when the third is due.
  Pass(1ms);
  answer(2, 40ms, RpcCode::Ok);
  Await([&] { return times.values.size() == 3; });
  // The second ping was answered with an error and still counts with its time.
  EXPECT_THAT(times.values, ElementsAre(0, 4999, 40));
  EXPECT_EQ(attempts_, 1);

  service_.Disconnect();
  AwaitMenu();
  EXPECT_EQ(Logged("IsCancellationRequested = True"), 1);
}

TEST_F(BattleServiceTest, ABadBatchCostsTwoRejoinsAndNotTheBattle) {
  const auto set = [](const char* key, Json value) { return Delta{DeltaType::Replace, {key}, value}; };
  // The batch with index 1 starts well but then treats the number initiativeTeam as an object.
  // Index 2 is left out, and -1 stands for whichever index comes next.
  const StateChanged batches[] = {{0, {set("initiativeTeam", 10)}},
                                  {1, {set("setupFinished", true), {DeltaType::Object, {"initiativeTeam"}}}},
                                  {3, {set("initiativeTeam", 13)}},
                                  {-1, {set("initiativeTeam", 14)}}};
  RpcServer scripted(0, [&](const ServerCall& call) {
    call.Write("");  // as an answer it is one, and in the stream it is passed over
    if (call.Method().ends_with("/Echo")) return call.Finish();
    for (int count = 0; count < 100; ++count) call.Write("");
    for (const StateChanged& batch : batches) call.Write(Encode(Second, batch));
  });
  Join({"127.0.0.1", "2", "token", {}, scripted.Port(), true});
  // The server sends the same batches on each join. The bad one fails twice, each time followed by
  // a new attempt, and on the third join the battle goes on past it.
  for (const int failures : {1, 2}) {
    Await([&] { return Logged("initiativeTeam: expected an object") == failures; });
    PassUntilNextAttempt();
  }
  Await([&] { return states_.size() == 3; });
  // A change from outside the stream takes the next index too, here 5 after 4.
  service_.ApplyDelta(-1, {set("initiativeTeam", 15)});
  Await([&] { return states_.size() == 4; });

  std::vector<std::tuple<int, int, bool>> heard;
  for (const BattleState& state : states_)
    heard.emplace_back(state.update_index, state.initiative_team, state.setup_finished);
  // State 0 is heard once although it was sent on each join. setupFinished is true from index 3
  // on, since that part of the bad batch was kept.
  EXPECT_EQ(heard, (decltype(heard){{0, 10, false}, {3, 13, true}, {4, 14, true}, {5, 15, true}}));
  EXPECT_EQ(std::pair(Logged("Out of order"), Logged("Out of order delta, expected 2 got 3")), std::pair(1, 1));
}

TEST_F(BattleServiceTest, AMessageThatCannotBeReadEndsTheBattle) {
  RpcServer babbling(0, [](const ServerCall& call) {
    // The probe gets the same bytes and is content with them; it is the join's stream that fails
    // on them.
    call.Write("\x0A\x19\x08");
    if (call.Method().ends_with("/Echo")) call.Finish();
  });
  Join({"127.0.0.1", "2", "token", {}, babbling.Port(), true});
  AwaitMenu();
  EXPECT_GT(Logged("The message is no games.orvik.vaultor.v2.JoinResponse."), 0);
}

TEST_F(BattleServiceTest, DevelopersCanCutTheConnectionAndKeepItCut) {
  Join(Match(Second));
  AwaitPrompt();
  // The key does nothing unless debugging is enabled, so the expected count is 0 in the first
  // round and 1 in the second.
  for (const bool is_debugging : {false, true}) {
    settings.current.debug_enabled = is_debugging;
    input_.PressKey({Key{'x'}});
    Pass();
    EXPECT_EQ(Logged("Cancelling connection"), is_debugging);
  }
  PassUntilRejoined();

  service_.SetSimulateDisconnect(true);
  for (int attempt = 0; attempt < 2; ++attempt) PassUntilNextAttempt();
  // The count includes the cancellation caused by the key press above.
  Await([&] { return Logged("is cancelled (Operation") == 4; });
  // One success is the first join and one the return after the key press; none was added while the
  // cut was simulated.
  EXPECT_EQ(Logged("JoinBattle succeeded."), 2);
  service_.SetSimulateDisconnect(false);
  PassUntilRejoined();
  PlayToTheEnd();
}

TEST_F(BattleServiceTest, TheMenuIsLedBackToWhereTheBattleBeganUntilTheRankChanges) {
  const Recording layers(service_.Configuration());
  const auto layer = [&] { return ToText(*layers.values.back()); };
  repository.SetPlayerProfile(ProfileWith(R"("rank":12)"));
  EXPECT_EQ(layer(), "{}");

  const std::tuple<GameMode, const char*, const char*> cases[] = {
      {GameMode::War, R"("defaultScreen":"MainBattleControl","defaultBattleMode":"Casual")",
       R"("lastBattleMode":"Casual")"},
      {GameMode::Campaign, R"("defaultScreen":"LiveEventScreen")", ""},
      {GameMode::Training, "", ""},
      {GameMode::FriendlyPvP, R"("defaultScreen":"MainGuildControl")", ""},
      {GameMode::TrainingCage,
       R"("defaultScreen":"MainBattleControl","defaultBattleMode":"Training","openBattleSelectionScreen":true)",
       R"("lastBattleMode":"Training")"},
  };
  for (const auto& [mode, frontend, last] : cases) {
    game_state_.StartBattleScene(std::make_shared<BattleStartOptions>("", FindMatchResponse(), mode, false, false));
    game_state_.FinishBattleScene();
    // Doubled braces stand for literal ones in Format, so {{{0}}} puts the argument between
    // braces. An empty argument leaves an empty object, as for Training.
    EXPECT_EQ(layer(), Format(R"({{"frontend":{{{0}}},"rank":12,"defaultBattleMode":{{{1}}}}})", frontend, last));
  }
  // A new rank drops what the last battle left behind, and only the rank itself remains.
  repository.SetPlayerProfile(ProfileWith(R"("rank":13)"));
  EXPECT_EQ(layer(), R"({"rank":13})");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
