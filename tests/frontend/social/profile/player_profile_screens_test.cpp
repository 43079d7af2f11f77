/*
 * Opens profiles against a fake backend and checks the models that come out. A test makes an
 * OpenProfile, records the models for it, then answers or refuses the latest request and looks at
 * the newest model. The id "me" is the player himself and "you" is somebody else, which decides
 * whether inbox, edit button and current plate are there. An OpenProfile can be opened more than
 * once, and what was loaded and which tab was chosen outlast the single recording.
 */
#include "frontend/social/profile/player_profile_screens.h"

#include "api/records/card_data.h"
#include "frontend/events/seasons/season_fixture.h"
#include "frontend/plates/name_plate_model.h"
#include "support/fake_customisations.h"
#include "support/fake_inbox.h"

namespace OrvikGames::Tamsic {
namespace {

using enum PlayerProfileScreenModel::LoadState;
using testing::ElementsAre;
using testing::IsEmpty;

class PlayerProfileScreensTest : public SeasonTest {
 protected:
  using Models = Recording<Shared<PlayerProfileScreenModel>>;

  PlayerProfileScreensTest() {
    Bind<ICustomisationService>(customisations_);
    Bind<INotificationsService>(inbox_, NotificationInboxType::Player);
    seasons_.Inject(screens_);
    customisations_.plate = Return(std::make_shared<NamePlateModel>("Ilva, as she is now", std::nullopt));
    errors.is_silent = true;
    // Drops the requests made so far, so that a test finds just those of its own profile.
    TakeRequests();
  }

  Models Open(const Shared<OpenProfile>& opened) { return Models(screens_.CreatePlayerProfileScreenModel(opened)); }
  // As the backend tells of the player `id`, with these members more.
  Shared<PlayerProfileScreenModel> ModelOf(const std::string& id, const std::string& members = R"("rank":3)") {
    // The recording ends with this method, but the model it returns is shared and lives on. With
    // the default members, "me" is answered by {"id":"me","displayName":"me","rank":3}; the
    // doubled braces are how Format writes a single one.
    const Models models = Open(std::make_shared<OpenProfile>(id));
    Last().Answer(Format(R"({{"id":"{0}","displayName":"{0}",{1}}})", id, members));
    return models.values.back();
  }
  static std::string NameOn(const PlayerProfileScreenModel& model) {
    return PresentValue(model.name_plate).value()->display_name;
  }

  FakeCustomisations customisations_;
  FakeInbox inbox_;
  PlayerProfileScreens screens_;
};

TEST_F(PlayerProfileScreensTest, AnothersProfileIsShownWhenItHasCome) {
  const Models models = Open(std::make_shared<OpenProfile>("you"));
  EXPECT_THAT(TakeRequests(), ElementsAre("/profiles/v1/you"));
  EXPECT_EQ(models.values.back()->load_state, Loading);
  // The inbox is enabled while the answer is still due, so has_inbox being false below comes from
  // whose profile it is and not from the setting.
  layers.SetOverrides({R"({"notifications":{"isEnabled":true}})"});
  Last().Answer(R"({"id":"you","displayName":"Brann","rank":7,"basicStats":{"totalBattlesWon":12}})");
  const PlayerProfileScreenModel& brann = *models.values.back();
  EXPECT_EQ(brann.load_state, Loaded);
  EXPECT_EQ(NameOn(brann), "Brann");
  EXPECT_EQ(brann.rank, 7);
  EXPECT_EQ(brann.basic_stats.total_battles_won, 12);
  EXPECT_FALSE(brann.is_player || brann.has_inbox || brann.on_edit_profile_clicked);
}

TEST_F(PlayerProfileScreensTest, ThePlayersOwnHasHisInboxAndWhatHeWearsNow) {
  const struct {
    const char* overrides;
    bool has_inbox;
  } cases[] = {{R"({"notifications":{"isEnabled":true}})", true}, {"{}", false}};
  for (const auto& [overrides, has_inbox] : cases) {
    layers.SetOverrides({overrides});
    const auto model = ModelOf("me");
    EXPECT_TRUE(model->is_player && model->on_edit_profile_clicked);
    // The backend called him "me"; the name shown comes from the plate of the customisation
    // service instead.
    EXPECT_EQ(NameOn(*model), "Ilva, as she is now");
    EXPECT_EQ(model->has_inbox, has_inbox);
  }
}

TEST_F(PlayerProfileScreensTest, WhatCallsForThePlayerIsToldWhileHeLooksOn) {
  const auto opened = std::make_shared<OpenProfile>("me");
  const Models models = Open(opened);
  Last().Answer(R"({"id":"me"})");
  EXPECT_FALSE(models.values.back()->new_customisations);
  // Both arrive after the profile has been loaded, and each leads to a newer model without another
  // answer from the backend.
  inbox_.entries.OnNext(4);
  customisations_.news.OnNext({{CustomisationType::Banner, 1}});
  EXPECT_EQ(models.values.back()->notification_count, 4);
  EXPECT_TRUE(models.values.back()->new_customisations);
  // The callback changes nothing in the model it was taken from that the test relies on; the new
  // tab is read from the newest model.
  models.values.back()->on_tab_clicked(ProfileTab::Inbox);
  EXPECT_EQ(models.values.back()->current_tab, ProfileTab::Inbox);
}

TEST_F(PlayerProfileScreensTest, AfterADialogAboveItIsFetchedAnewAndKeepsItsTab) {
  const auto opened = std::make_shared<OpenProfile>("me");
  {
    // Ends with its block, as when the screen goes away; opened is held outside and is what the
    // next opening starts from.
    const Models before = Open(opened);
    Last().Answer(R"({"id":"me","rank":3})");
    before.values.back()->on_tab_clicked(ProfileTab::Inbox);
  }
  const Models models = Open(opened);
  // Loaded before any answer to the second request: the earlier profile is shown while the new one
  // is on its way.
  EXPECT_EQ(models.values.back()->load_state, Loaded);
  EXPECT_EQ(models.values.back()->current_tab, ProfileTab::Inbox);
  Last().Answer(R"({"id":"me","rank":4})");
  EXPECT_EQ(models.values.back()->rank, 4);

  const Models again = Open(opened);
  // A refusal is reported, but with a profile at hand the state stays Loaded and the rank stays at
  // the 4 fetched last.
  Last().Refuse("broken");
  EXPECT_EQ(errors.reports.size(), 1u);
  EXPECT_EQ(again.values.back()->load_state, Loaded);
  EXPECT_EQ(again.values.back()->rank, 4);
}

TEST_F(PlayerProfileScreensTest, OneThatCannotBeFetchedIsReportedAndGivenUp) {
  const Models models = Open(std::make_shared<OpenProfile>("you"));
  Last().Refuse("player_not_found");
  EXPECT_EQ(errors.reports.size(), 1u);
  EXPECT_EQ(models.values.back()->load_state, Failed);
  // The failure is told as a state of the model; the stream itself does not end in an error, so
  // the screen can still show it.
  EXPECT_FALSE(models.error);
}

TEST_F(PlayerProfileScreensTest, NobodyWaitsForAProfileThatWasClosed) {
  { const Models models = Open(std::make_shared<OpenProfile>("you")); }
  // Giving up the recording also gives up the request behind it.
  EXPECT_FALSE(Last().IsAwaited());
}

TEST_F(PlayerProfileScreensTest, OnlyWhoPlaysInTheSeasonHasTrophies) {
  // The three highest factions give 2500 + 2200 + 2150 = 6850, the same as the total, in line with
  // the three contributing factions of the rules.
  const std::string save = R"("seasonSave":{"totalTrophyCount":6850,"factionTrophyCount":
      {"Vharn":2500,"Sylith":1800,"Grukk":2200,"Ossuan":2150}})";
  const std::string rules = R"("isTamsic":false,"contributingFactionCount":3)";
  EXPECT_EQ(ModelOf("you", save)->trophies, std::nullopt);
  Hold("", rules);
  EXPECT_EQ(ModelOf("you", save)->trophies, std::nullopt);
  Hold(arenas, rules);
  // The season is on now, but this answer brings no seasonSave, so there is no count rather than a
  // count of zero.
  EXPECT_EQ(ModelOf("you")->trophies, std::nullopt);
  const auto model = ModelOf("you", save);
  EXPECT_EQ(model->trophies, 6850);
  model->on_trophy_total_clicked();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("SeasonTrophyCount"));
}

TEST_F(PlayerProfileScreensTest, HonourBeginsAtARankAndHasANameOfItsOwn) {
  const struct {
    int unlock_rank, rank;
    bool has_honour;
  } cases[] = {{0, 99, false}, {5, 4, false}, {5, 5, true}};
  // An unlock rank of 0 means no honour at all, even at rank 99. Otherwise the limit itself
  // counts: with 5, rank 4 is too low and rank 5 is enough.
  for (const auto& [unlock_rank, rank, has_honour] : cases) {
    CardData cards;
    cards.consts.honour_ranks_unlock_rank = unlock_rank;
    // Without this text the title falls back to its key, which the other two cases expect.
    if (has_honour) cards.localisation["HONOUR_RANKS"] = "Glory";
    repository.SetCardData(std::make_shared<CardData>(cards));
    const auto model = ModelOf("you", Format(R"("rank":{0})", rank));
    EXPECT_EQ(model->honour_rank, has_honour) << unlock_rank;
    EXPECT_EQ(model->honour_rank_title, has_honour ? "Glory" : "HONOUR_RANKS");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
