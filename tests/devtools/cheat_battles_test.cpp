/*
 * Plays the cheats that ask the backend for battles, from the click in the menu to the battle that
 * begins. Open logs in and opens one group of cheats, the tests click its buttons, and the fake
 * HTTP exchange is answered or refused by hand. What begins is recorded from the stream of the
 * game state service, and TakeBattles hands out the join tokens not yet seen.
 */
#include "api/i_api_provider.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/requests/request_exception.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/recording.h"

#include "devtools_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using testing::SizeIs;

// Both fields matter: an answer with the server alone begins no battle.
constexpr char match[] = R"({"server":"arena","joinToken":"T"})";

class CheatBattlesTest : public DevtoolsTest {
 protected:
  // The order counts: the root address and the login come first, and the recording is made before
  // a cheat can be clicked, so that no battle is missed.
  void Open(const char* group) {
    Begin();
    IApiProvider& provider = Get<IApiProvider>();
    provider.SetAPIRoot("http://backend");
    const Recording login(provider.Login("account", std::nullopt));
    http_.sent.back().Admit("account", "ticket", R"(,"sessionExpiresIn":100000)");
    battles_.emplace(Get<IGameStateService>().StartBattleRequests());
    PressF12();
    Click(Format("+##{0}", group));
  }
  void TearDown() override {
    // The recording listens to a stream of the game, so it is let go before the base class takes
    // the game down.
    battles_.reset();
    DevtoolsTest::TearDown();
  }

  FakeHttp::Exchange& Last() { return http_.sent.back(); }
  std::string LastCall() {
    const WebRequest& request = Last().request;
    return request.address.substr(request.address.rfind('/') + 1) + ' ' + request.body;
  }
  // Two frames pass so that the answer has reached the cheat, and the menu is drawn anew, before a
  // test looks.
  void Answer(const char* body) {
    Last().Answer(body);
    Client().Step(2);
  }
  // What was begun since the last call.
  std::vector<std::string> TakeBattles() {
    std::vector<std::string> tokens;
    // The values stay in the recording and seen_ goes on behind them, so a second call without a
    // new battle gives an empty list.
    for (; seen_ < battles_->values.size(); ++seen_) {
      tokens.push_back(battles_->values[seen_]->find_match_response.join_token);
    }
    return tokens;
  }

  std::optional<Recording<Shared<BattleStartOptions>>> battles_;
  std::size_t seen_ = 0;
};

TEST_F(CheatBattlesTest, AMockBattleIsChosenAndPlayed) {
  Open("Matchmaking");
  EXPECT_TRUE(Find("No battle configs found"));
  Last().Refuse("busy");
  // The refused list is asked for again by itself within these 11 seconds. The Answer below goes
  // to that newer request, and the refusal has been logged once.
  Client().StepFor(11s);
  EXPECT_THAT(Client().TakeErrors(), SizeIs(1));
  Answer(R"({"templateIDs":["Boss","Banners"]})");
  EXPECT_TRUE(Find("Battle template: Banners"));
  Click("Change Battle Template");
  Click("Boss");
  Click("Play Mock Battle");
  EXPECT_EQ(LastCall(), R"(find-mock-battle {"mockBattleTemplateID":"Boss","deckName":"deck_war"})");
  Answer(match);
  EXPECT_THAT(TakeBattles(), ElementsAre("T"));
  EXPECT_EQ(battles_->values.back()->game_mode, GameMode::Training);
  EXPECT_FALSE(battles_->values.back()->hide_trophies);
}

TEST_F(CheatBattlesTest, EachRequestHasItsWayOut) {
  Open("API");
  Click("Create Friendly PvP Match");
  // The reference is used after another request was added, so http_.sent must not move its
  // elements when it grows. The second click gives up the first request, which leaves one awaited
  // at a time.
  FakeHttp::Exchange& first = Last();
  Click("Create Friendly PvP Match");
  EXPECT_FALSE(first.IsAwaited());
  EXPECT_TRUE(Last().IsAwaited());
  Click("Stop Waiting");
  EXPECT_FALSE(Last().IsAwaited());
  EXPECT_FALSE(Find("Stop Waiting"));

  Click("Join Friendly PvP Match");
  // A refusal is both reported to the error service and logged, and it takes the button for
  // waiting away, so the match can be asked for again.
  Last().Refuse("match_not_found");
  Client().Step(2);
  EXPECT_THAT(errors_.reports, SizeIs(1));
  EXPECT_THAT(Client().TakeErrors(), SizeIs(1));
  EXPECT_FALSE(Find("Stop Waiting"));
  Click("Join Friendly PvP Match");
  Answer(R"({"server":"arena"})");
  EXPECT_THAT(TakeBattles(), IsEmpty());
  Click("Join Friendly PvP Match");
  Answer(match);
  EXPECT_THAT(TakeBattles(), ElementsAre("T"));
}

TEST_F(CheatBattlesTest, AnInvalidMatchHasABrokenToken) {
  Open("API");
  Click("Enter Invalid Match");
  // The answer carries the token "T" as for a proper match, so the other token in the battle comes
  // from the cheat.
  Answer(match);
  EXPECT_THAT(TakeBattles(), ElementsAre("Tham"));
}

TEST_F(CheatBattlesTest, ATrainingMatchTakesItsConfigurationFromAFile) {
  Open("API");
  const std::filesystem::path folder = Get<const Folders>().data / "TrainingMatchConfigs";
  // Files are found in subfolders too and are offered by name without folder or extension. What is
  // sent is the text of the file, as a string: "2" for second.json.
  WriteFile(folder / "a/first.json", "1");
  WriteFile(folder / "b/second.json", "2");
  Client().Step(2);
  EXPECT_TRUE(Find("Match config: first"));
  Click("Change Match Config");
  Click("second");
  Click("Enter Training Match");
  EXPECT_EQ(LastCall(), R"(find-training-match {"deckName":"deck_war","matchConfig":"2","overrideTests":null})");
  // When the chosen file goes, the choice falls back to one that is left. When the whole folder
  // goes, the button for choosing goes too and null is sent.
  std::filesystem::remove(folder / "b/second.json");
  Client().Step(2);
  EXPECT_TRUE(Find("Match config: first"));
  remove_all(folder);
  Client().Step(2);
  EXPECT_FALSE(Find("Change Match Config"));
  Click("Enter Training Match");
  EXPECT_EQ(LastCall(), R"(find-training-match {"deckName":"deck_war","matchConfig":null,"overrideTests":null})");
}

TEST_F(CheatBattlesTest, ItsTestsAreSentOnlyWhileTheyOverride) {
  Open("API");
  EXPECT_FALSE(Find("Set All"));
  // Until this is clicked the switches are not shown, and "overrideTests" is sent as null, as in
  // the test above.
  Click("Override battle AB tests");
  Click("Alternate Card Deployment");
  EXPECT_TRUE(Find("Furious Charge: turn start"));
  Click("Set All");
  EXPECT_TRUE(Find("Furious Charge: on deploy"));
  Click("Enter Training Match");
  // The triggers are sent the other way round from the switches: "on deploy" is false under
  // "traitTriggerOnTurnStart", while the plain switches are true after Set All.
  EXPECT_THAT(LastCall(), EndsWith(R"("overrideTests":{"aiAlwaysDeployFirst":true,"alternateCardDeployment":true,)"
                                   R"("traitOrderFromSlots":true,"traitSlotsPlayerAlwaysFirst":true,)"
                                   R"("placedTraitsFireImmediately":true,"traitTriggerOnTurnStart":)"
                                   R"({"furiousCharge":false,"precisionShot":false,"type":null}}})"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
