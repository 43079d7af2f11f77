/*
 * The real dialogs for leaderboards and prizes are opened on a stage and judged by the texts they
 * show and the requests they send. A test fills event_, opens a dialog through EventBoards and
 * lets time pass before it looks. The container hands out the repository, config and API of
 * State(), so a board published later reaches a dialog that is already open. Boards are found by
 * id: "war" is the event's, "gap" that of a stage.
 */
#include "frontend/events/prizes/event_boards.h"

#include "api/records/leaderboards.h"
#include "assets/install.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/install.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/events/prizes/install.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/state/install.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/plates/install.h"
#include "frontend/rewards/install.h"
#include "frontend/social/cosmetics/install.h"
#include "game/state/i_network_time_service.h"
#include "game/state/player_requests.h"
#include "support/fake_card_viewer.h"
#include "support/fake_clans.h"
#include "support/fake_collection.h"
#include "support/fake_customisations.h"
#include "support/fake_metrics.h"
#include "support/fake_store.h"
#include "support/fake_tabs.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"
#include "ui/lists/install.h"
#include "ui/tooltips/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using Strings = std::vector<std::string>;

// One object stands in for six services. Its Date() is the empty instant and not server time, so
// the constructor takes the event's end from the client's Clock.
struct Around final : IAudioService, INetworkTimeService, FakeCardViewer, FakeCollection, FakeMetrics, FakeStore {
  void TriggerEvent(int) override {}
  Instant Date() const override { return {}; }
  bool IsServerTime() const override { return false; }
  void Refresh() override {}
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>&, bool) override { return nullptr; }
};

// The real dialogs, on boards of the test's own.
class EventBoardsTest : public StageTest {
 protected:
  EventBoardsTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      for (const auto install : {InstallAssets, InstallControls, InstallLayouts, InstallLists, InstallRewards,
                                 InstallCosmetics, InstallPlates}) {
        game.ComponentsOf(install);
      }
      InstallTooltips(game);
      InstallEventState(game);
      InstallEventPrizes(game);
      game.Single<EventRules>();
      // Each function puts State() off until the container runs it, so registering the services
      // does not yet create the game state.
      game.Single([this]() -> GameStateRepository* { return &State().repository; });
      game.Single([this]() -> IConfigService* { return &State().config; });
      game.Single([this]() -> IErrorService* { return &State().errors; });
      game.Single([this]() -> ITamsicApi* { return &State().client.api; });
      // These requests come from the game state's own services, under the same id, so what a
      // dialog sends can be read from State().Last().
      game.Single([this] { return State().services.Resolve<PlayerRequests>(DrawnProfile::OfMenu); })
          .WithId(DrawnProfile::OfMenu);
      game.Instance(&around_)
          .As<IAudioService, ICardViewerService, ICollectionService, IMetricsService, INetworkTimeService,
              IStoreService>();
      game.Instance<IClansService*>(&clans_);
      game.Instance<ICustomisationService*>(&customisations_);
    };
    Load("<dialogHost/>");
    Client().SetWindowSize({540, 1080});
    Get<IDialogService>().Init({});
    // The id is the one that Publish gives to its entry at place 60. With another id no row would
    // be the player's own, and "You are here" would be missing.
    const Shared<PlayerProfile> profile = ProfileWith();
    profile->id = "me";
    State().repository.SetPlayerProfile(profile);
    event_->id = "war";
    event_->active_end_time = Get<const Clock>().Now() + 1h;
  }

  // It needs the client's main loop.
  GameState& State() { return state_ ? *state_ : state_.emplace(); }

  // A hundred players, of whom "me" is one, and two clans.
  void Publish(const std::optional<ClanWidget>& player_clan = {}) {
    const auto response = std::make_shared<LiveEventsLeaderboardResponse>();
    // One bracket covers places 0 to 99, which is the whole list of players.
    LiveEventLeaderboard board = {{{{0, 0, 0, 99}, {}}}, {}};
    for (int i = 0; i < 100; ++i) {
      // Scores fall by one with each place: at 60 "me" has 5000 - 60 = 4940 points, which the
      // dialog shows as place 61 with "4,940".
      const std::string id = i == 60 ? "me" : ToText(i);
      board.entries.push_back({"x", 5000 - i, i, 0, id, "Player " + id, "", "", "", 0});
    }
    response->leaderboards = Leaderboards{{"war", board}, {"gap", board}};
    // The board is used again once the players' boards are in the response: its bracket stays and
    // its entries become two clans. The second has an id but no name, and is shown as "Disbanded
    // clan".
    board.entries = {{"x", 7, 0, 0, "", "", "owls", "The Owls", "", 0}, {"x", 5, 1, 0, "", "", "bats", "", "", 0}};
    board.player_clan = player_clan;
    // Clans are listed for "war" alone, so the stage "gap" has a board of players but none of
    // clans.
    response->clan_leaderboards = Leaderboards{{"war", board}};
    State().repository.SetLiveEventLeaderboards(response);
  }
  // What is told about the player once he has closed the dialog.
  std::string ReportOfClosing() {
    // The last request is taken for the report, so nothing else may be sent after the click until
    // the step is over.
    Client().Click("Close");
    Client().StepFor(1s);
    return State().Last().request.body;
  }

  Around around_;
  FakeClans clans_;
  FakeCustomisations customisations_;
  const Shared<LiveEvent> event_ = std::make_shared<LiveEvent>();

 private:
  // Empty until State() is first called, then kept for the rest of the test, so the repository a
  // test fills is the one the dialogs read.
  std::optional<GameState> state_;
};

TEST_F(EventBoardsTest, ThePlayerFindsHimselfInALongList) {
  event_->campaign = std::make_shared<Campaign>();
  Get<EventBoards>().ShowLeaderboard(event_, ClientScoring());
  Client().StepFor(1s);
  // No standings have arrived yet, hence the text for an empty board. Publish then fills the
  // dialog while it is open.
  EXPECT_THAT(Client().Texts(), Contains("Nobody has won here yet."));
  Publish();
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), IsSupersetOf(Strings{"Leaderboard", "Player me", "61", "4,940", "Player 61"}));
  // The list shows a stretch of the hundred entries around place 61, so the row of "Player 1" is
  // not among the texts.
  EXPECT_THAT(Client().Texts(), Not(Contains("Player 1")));
  EXPECT_EQ(std::ranges::count(Client().Texts(), "Player me"), 2) << "In the list, and below it.";

  Client().Click("clanLeaderboardTab");
  Client().StepFor(100ms);
  EXPECT_THAT(Client().Texts(), IsSupersetOf(Strings{"The Owls", "Disbanded clan", "Find a clan"}));
  // The visit to the clans' tab is remembered until the dialog closes and gives "t"; in the next
  // test nobody opens that tab and the report says "f".
  EXPECT_EQ(ReportOfClosing(),
            R"({"eventId":"viewed_leaderboard","payload":{"leaderboard_type":"campaign","clans_tab_viewed":"t"}})");
}

TEST_F(EventBoardsTest, ASeasonCountsNoClansAndAnExplorationHasNoBoard) {
  event_->season = std::make_shared<Season>(Season{.arenas = std::vector<SeasonArena>(7)});
  Get<EventBoards>().ShowLeaderboard(event_, std::nullopt);
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), Contains("Whoever reaches arena 7 will stand here."));
  EXPECT_EQ(ReportOfClosing(),
            R"({"eventId":"viewed_leaderboard","payload":{"leaderboard_type":"ranked","clans_tab_viewed":"f"}})");

  // The season has to go first, so that the event is an exploration and nothing else. Asking for
  // its board then opens no dialog.
  event_->season = nullptr;
  event_->exploration.emplace();
  Get<EventBoards>().ShowLeaderboard(event_, std::nullopt);
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("CampaignLeaderboard"));
}

TEST_F(EventBoardsTest, EachBoardHasPrizesOfItsOwn) {
  // Bounds count from 0 and -1 leaves the end open: gems(1, 99, 80) is read as "Places 2 to 100",
  // and gems(100, -1, 70) as "From place 101 on".
  const auto gems = [](int first, int last, int count) {
    return Prize{LeaderboardPrize{{0, 0, first, last}, RewardType::Currency, "GM", count}};
  };
  Campaign campaign = {.prizes = {gems(0, 0, 90), gems(1, 99, 80)}, .default_prize = gems(100, -1, 70)};
  campaign.clan_leaderboard_prizes = {gems(0, 0, 60), gems(1, -1, 50)};
  campaign.has_clan_leaderboard = true;
  Publish();
  // The texts of the whole client are returned, so the dialog opened before has to be closed
  // first, or its rows would be mixed in.
  const auto open = [&](std::optional<int> stage) {
    Get<EventBoards>().ShowPrizes(event_, stage);
    Client().StepFor(1s);
    return Client().Texts();
  };
  event_->campaign = std::make_shared<Campaign>(campaign);
  EXPECT_THAT(open({}), IsSupersetOf(Strings{"Place 1", "x90", "Places 2 to 100", "x80", "From place 101 on", "x70"}));
  // Place 60 lies in the band from 1 to 99, so one row of the three is marked.
  EXPECT_EQ(std::ranges::count(Client().Texts(), "You are here"), 1);
  Client().Click("clanLeaderboardTab");
  Client().StepFor(100ms);
  EXPECT_THAT(Client().Texts(), IsSupersetOf(Strings{"Place 1", "x60", "From place 2 on", "x50"}));
  // The campaign sets default_prize for the players but no such prize for the clans, and a row
  // made from it would read "x0".
  EXPECT_THAT(Client().Texts(), Not(Contains("x0"))) << "What is not sent is no prize.";
  Client().Click("Close");
  Client().StepFor(1s);

  // The event now has an id without a board, and its second stage the id "gap". "You are here" can
  // then come only from the board found by the stage's id.
  event_->id = "road";
  event_->campaign = nullptr;
  event_->exploration.emplace().stages = {{}, {}};
  event_->exploration->stages[1].id = "gap";
  event_->exploration->stages[1].campaign = std::make_shared<Campaign>(campaign);
  // The stage ends 1h + 48h = 49h after the test began. Some seconds later a little less than 2d
  // 1h is left, hence "2d 0h"; the end of the event itself would leave less than an hour.
  event_->exploration->stages[1].active_end_time = event_->active_end_time + 48h;
  EXPECT_THAT(open(1), IsSupersetOf(Strings{"x90", "x80", "x70", "You are here"}));
  EXPECT_THAT(Client().Texts(), Contains(testing::StartsWith("2d 0h"))) << "So long it runs.";
  // The campaign asks for a clan board, yet none was published under "gap".
  EXPECT_FALSE(Client().IsShown("clanLeaderboardTab"));
  Client().Click("Close");
  Client().StepFor(1s);
  EXPECT_THAT(open(7), Not(Contains("Place 1"))) << "There is no such stage.";
}

// The board names "bats" while the profile names no clan, and this difference brings up the widget
// on the clans' tab. Once the profile names the same clan, the open dialog takes the widget away.
TEST_F(EventBoardsTest, ShowsTheClanForWhichThePlayerStillCountsAlthoughHeHasLeftIt) {
  Publish(ClanWidget{.clan_id = "bats", .name = "The Bats", .num_members = 3, .max_members = 30});
  event_->campaign = std::make_shared<Campaign>(Campaign{.has_clan_leaderboard = true});
  Get<EventBoards>().ShowPrizes(event_);
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("clanWidget"));
  Client().Click("clanLeaderboardTab");
  Client().StepFor(100ms);
  EXPECT_THAT(Client().Texts(), IsSupersetOf(Strings{"The Bats", "Your clan in this event"}));
  const Shared<PlayerProfile> profile = ProfileWith(R"("clan":{"clan":{"clanId":"bats"}})");
  profile->id = "me";
  State().repository.SetPlayerProfile(profile);
  Client().StepFor(100ms);
  EXPECT_FALSE(Client().IsShown("clanWidget")) << "He is back.";
}

TEST_F(EventBoardsTest, WhoSeeksAClanIsLedThereOnce) {
  Publish();
  event_->campaign = std::make_shared<Campaign>(Campaign{.has_clan_leaderboard = true});
  Get<EventBoards>().ShowPrizes(event_);
  Client().StepFor(1s);
  Client().Click("clanLeaderboardTab");
  Client().StepFor(100ms);
  // Without a tab provider there is nowhere to lead the player, so the dialog stays open and the
  // same button can be pressed again.
  Client().Click("Find a clan");
  EXPECT_TRUE(Client().IsShown("CampaignPrizeList")) << "The menu is not there.";

  FakeTabs menu;
  const auto screen = [](const char* name) {
    const auto definition = std::make_shared<MainScreenDefinition>();
    definition->scene_name = name;
    return TabDefinition{definition, true};
  };
  menu.tabs.OnNext({screen("MainShopControl"), screen("MainGuildControl")});
  Get<EventBoards>().SetTabProvider(&menu);
  Client().Click("Find a clan");
  EXPECT_EQ(State().Last().request.body,
            R"({"eventId":"clan_leaderboard_join_clan","payload":{"location":"rewards"}})");
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("CampaignPrizeList"));
  // A new list with the clans' tab in it must not open that tab a second time: the wish to go
  // there was used up by the first, so opened still holds one name.
  menu.tabs.OnNext({screen("MainGuildControl")});
  EXPECT_THAT(menu.opened, ElementsAre("MainGuildControl"));
  EXPECT_EQ(PresentValue(clans_.ClanTab()), ClansScreenTab::Search);
  // menu is a local variable and is destroyed before the fixture, so EventBoards has to give up
  // its address here.
  Get<EventBoards>().SetTabProvider(nullptr);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
