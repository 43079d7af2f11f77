/*
 * Works the cheat menu as a developer would and checks what it does to the battles, the search,
 * the events, the profiles and the cluster. OpenCheats unfolds a group, ClickCheat presses an
 * entry, and the outcome is then read from the services, the profile or the log. The menu is
 * opened by a toggle, so each OpenCheats needs it to be closed.
 */
#include "api/i_match_making_api.h"
#include "game/settings/i_game_config.h"
#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class CheatsTest : public GameTest {
 protected:
  // The group is part of the control's label: "Profiles" is unfolded by "+##Profiles".
  void OpenCheats(const char* group) {
    ToggleCheats();
    ClickCheat(Format("+##{0}", group));
  }
  void PlayMockBattle() {
    OpenCheats("Matchmaking");
    client_->StepUntil([&] { return client_->Get<DevGui>().Find("Play Mock Battle").has_value(); });
    const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
    // The options of an earlier battle are still the newest value when the next one is asked for.
    // Without this comparison the second battle would seem to have begun at once.
    const Shared<BattleStartOptions> former = battles.values.back();
    ClickCheat("Play Mock Battle");
    client_->StepUntil([&] { return battles.values.back() && battles.values.back() != former; });
    ReachBattle();
  }
};

TEST_F(CheatsTest, AMockBattleLeadsFromTheMenuIntoAnotherAndHome) {
  LaunchIntoMenu();
  PlayMockBattle();
  PlayMockBattle();
  LeaveBattle();
}

TEST_F(CheatsTest, TheNextSearchCanBeMadeToFindNobody) {
  LaunchIntoMenu();
  OpenCheats("Local Server");
  ClickCheat("Next search finds nobody");
  // An empty join token means that nobody was found. Each call is a search of its own, and the
  // cheat must spoil the first and leave the second alone.
  const auto finds_somebody = [&] {
    const Recording search(client_->Get<IMatchMakingApi>().FindMatch({.deck_name = "deck_war"}));
    client_->StepUntil([&] { return search.HasEnded(); });
    return !search.values.at(0).join_token.empty();
  };
  EXPECT_FALSE(finds_somebody());
  EXPECT_TRUE(finds_somebody());
}

TEST_F(CheatsTest, TheEventsOfTheLocalServerCanBeMovedOn) {
  LaunchIntoMenu();
  // Needs a running season: season_save is null once the events have ended, which is why the last
  // wait looks at the pointer and not at the count.
  const auto trophies = [&] { return Profile()->response->season_save->total_trophy_count; };
  const int before = trophies();
  OpenCheats("Local Server/Events");
  ClickCheat("Trophies +300");
  client_->StepUntil([&] { return trophies() == before + 300; });
  ClickCheat("Events end now");
  const auto has_ended = [&] {
    const auto events = *PresentValue(client_->Get<GameStateRepository>().LiveEvents());
    return events->live_events.Find("campaign_smoke")->active_end_time_offset <= 0;
  };
  client_->StepUntil([&] { return !Profile()->response->season_save && has_ended(); });
}

TEST_F(CheatsTest, ANewAccountStartsTheGameAnewWithNothingOfTheFormerPlayer) {
  LaunchIntoMenu();
  const std::string former = client_->Get<GameStateRepository>().PlayerID();
  // Gives the former player a token, so that finding it empty later proves something.
  client_->Get<IGameConfig>().Change().user_restore_token = "code";
  OpenCheats("Profiles");
  ClickCheat("New Profile");
  client_->StepUntil([&] {
    const std::string player =
        client_->Get<Scenes>().Find("Entry") ? client_->Get<GameStateRepository>().PlayerID() : "";
    return !player.empty() && player != former;
  });
  const PersistentGameConfig& settings = client_->Get<IGameConfig>().Current();
  EXPECT_EQ(settings.profiles.size(), 2);
  // The new profile stands first and the former one behind it.
  EXPECT_EQ(settings.profiles.front().profile_id, client_->Get<GameStateRepository>().PlayerID());
  EXPECT_EQ(settings.profiles.back().profile_id, former);
  EXPECT_EQ(settings.user_restore_token, "");

  // Who comes back does not find himself in the other player's first battle.
  client_->StepUntil([&] { return ReadFile(home_.Path() / "private/battleSave").value_or("null") != "null"; });
  OpenCheats("Profiles");
  ClickCheat("Delete");
  // The menu still stands open after the deletion, and OpenCheats would close it.
  ToggleCheats();
  OpenCheats("Game");
  ClickCheat("Restart Game");
  Reach("To war");
  EXPECT_EQ(client_->Get<GameStateRepository>().PlayerID(), former);
}

// The menu is all that leads back.
TEST_F(CheatsTest, AClusterThatNobodyAnswersForCanBeLeftAgain) {
  LaunchIntoMenu({.config_overrides = {{R"({"clusters":{"nowhere":{"api":"http://127.0.0.1:1"}}})"}}});
  OpenCheats("Cluster");
  ClickCheat("Change Environment");
  ClickCheat("nowhere");
  // The log has to name the address first, which shows that the game has really turned to that
  // cluster before it is called back.
  client_->StepUntil([&] { return Logged("127.0.0.1:1") > 0; });
  client_->TakeErrors();
  OpenCheats("Cluster");
  ClickCheat("Change Environment");
  ClickCheat("local");
  Reach("To war");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
