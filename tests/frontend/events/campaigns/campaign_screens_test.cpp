/*
 * Plays a campaign screen from both ends: a test saves progress with PlayWith, records the stream
 * that Open returns, presses the handlers of the latest model and looks at the requests, dialogs,
 * decks or purchases that follow. The fixture keeps one event, "road", whose second stage, "gap",
 * holds the campaign, so index 1 and both ids come back in the expectations. New state reaches a
 * model through the player's profile, the repository's events or the offers of the store.
 * Requests, dialogs and opened decks pile up in the fixture, so a test empties them before the
 * step it wants to judge.
 */
#include "frontend/events/campaigns/campaign_screens.h"

#include "frontend/events/campaigns/campaign_popup_models.h"
#include "frontend/events/campaigns/campaign_screen_model.h"
#include "frontend/events/campaigns/campaign_screen_models.h"
#include "frontend/events/campaigns/campaign_upsells.h"
#include "frontend/events/campaigns/event_campaign.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/prizes/milestone_prize_model.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/state/event_state_fixture.h"
#include "support/fake_clans.h"
#include "support/fake_collection.h"
#include "support/fake_deck_edit.h"
#include "support/fake_decks.h"
#include "support/fake_dialogs.h"
#include "support/fake_store.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Only the stage "gap" has a deck; for another id the model comes back with no deck added. The
// names matter to the battle test, where a defeated "owl" or "bat" makes this deck unfit.
struct OneDeck final : FakeDecks {
  Observable<Shared<DecksModel>> GetDeckObservable(const std::string& id) override {
    const auto decks = std::make_shared<DecksModel>();
    if (id == "gap") decks->decks = {std::make_shared<DeckModel>(DeckModel{.bodyguards = {"owl"}, .warlord = "bat"})};
    return Return(decks);
  }
};

// The real services of the campaigns, in the second stage of an exploration, on a backend that the test plays.
class CampaignScreensTest : public EventStateTest {
 protected:
  CampaignScreensTest() {
    FollowProfiles();
    Campaign campaign = {.upsell_starter_pack = "STARTER", .reset_price = {{"GM", 20}}};
    // The prizes ask for 1 and 3 victories, so a single win makes the first claimable and leaves
    // the second 2 short.
    campaign.milestone_prizes = {{{{RewardType::Currency, "CN", 5}, 1}, {{RewardType::Currency, "CN", 9}, 3}}};
    campaign.gameplay_modifiers = {"MOD_FOG"};
    auto& stages = event_->exploration.emplace().stages;
    // The first stage stays without an id or a campaign; it is there so that the tested stage has
    // an index other than 0.
    stages.resize(2);
    event_->id = "road";
    stages[1].id = "gap";
    // The stage gets a copy that is const from here on, so the campaign has to be complete before
    // this line.
    stages[1].campaign = std::make_shared<const Campaign>(campaign);
  }

  // What is saved of the stage, if anything.
  void PlayWith(const std::string& save = "") {
    // Progress is filed under the id of the stage, not of the event. An empty save writes no entry
    // at all, which is how a player who has not joined looks; anything else has to be bare JSON
    // fields, as it follows a comma.
    const std::string saved = save.empty() ? "" : R"("gap":{"campaign":{"rechargeTimeOffsets":[],)" + save + "}}";
    Play(R"("liveEvents":{)" + saved + "}");
  }
  Observable<Shared<CampaignScreenModel>> Open() {
    return rooms_.Resolve<CampaignScreenModels>()->Create(*EventCampaign::In(event_, 1), {});
  }
  // Empties the list as it reads it, so each call tells only what was opened since the one before.
  std::vector<std::string> OpenedDecks() { return std::exchange(deck_edit_.opened, {}); }

  // The pointer is fixed but the event is not: a test may still change its times before it opens a
  // screen.
  const Shared<LiveEvent> event_ = std::make_shared<LiveEvent>();
  FakeClans clans_;
  FakeCollection collection_;
  FakeDeckEdit deck_edit_;
  OneDeck decks_;
  FakeDialogs dialogs_;
  FakeStore store_;
  // Has to stay below the fakes: Rooms() binds them by address, so they must be built before the
  // container and outlive it.
  Container rooms_{house_, Rooms()};

 private:
  Bindings Rooms() {
    Bindings rooms;
    rooms.Instance(&clans_).As<IClansService>();
    rooms.Instance(&collection_).As<ICollectionService>();
    rooms.Instance(&deck_edit_).As<IDeckEditService>();
    rooms.Instance(&decks_).As<IDeckService>();
    rooms.Instance(&dialogs_).As<IDialogService>();
    rooms.Instance(&store_).As<IStoreService>();
    rooms.Single<CampaignScreenModels>();
    rooms.Single<CampaignScreens>();
    rooms.Single<CampaignUpsells>();
    rooms.Single<EventBoards>();
    rooms.Single<EventRewards>();
    rooms.Single<EventRules>();
    return rooms;
  }
};

TEST_F(CampaignScreensTest, StaysTrueWhileThePlayerJoinsAndWins) {
  PlayWith();
  const Recording models(Open());
  ASSERT_FALSE(models.values.empty());
  const Shared<CampaignScreenModel> model = models.values.back();
  EXPECT_FALSE(model->campaign_joined);
  // Drops what opening the screen has asked for, so that the click's request stands alone.
  TakeRequests();
  model->on_entry_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/road/enter"));
  EXPECT_EQ(Last().request.body, R"({"stageIndex":1})");

  PlayWith(R"("numWins":1)");
  EXPECT_TRUE(model->campaign_joined);
  EXPECT_TRUE(model->has_claimable_prize);
  ASSERT_EQ(model->milestone_prizes.size(), 2U);
  EXPECT_TRUE(model->milestone_prizes[0]->show_preview) << "What can be claimed shows itself.";
  // 3 victories are required and 1 is won, which leaves 2.
  EXPECT_EQ(model->milestone_prizes[1]->wins_required_to_claim, 2);

  // Kept to compare after a save that differs only in its strikes; prize models built anew would
  // not be equal to these.
  const auto prizes = model->milestone_prizes;
  PlayWith(R"("numWins":1,"numStrikes":2)");
  EXPECT_EQ(model->num_strikes, 2);
  EXPECT_EQ(model->milestone_prizes, prizes) << "What has not changed stays.";
  EXPECT_EQ(models.values.back(), model);
}

TEST_F(CampaignScreensTest, FollowsTheEventIfThatChanges) {
  PlayWith();
  const Recording models(Open());
  // A copy, so that only the repository hears of the new end while event_ stays as it was opened.
  LiveEvent longer = *event_;
  // Counted in seconds from now: 600 gives the 10 minutes expected below.
  longer.exploration->stages[1].active_end_time_offset = 600;
  repository.SetLiveEvents({.live_events = {{"road", longer}}}, /*future=*/false);
  EXPECT_EQ(models.values.back()->campaign_end_date, loop_.Clock().Now() + 10min);
  const Shared<CampaignScreenModel> model = models.values.back();
  // The same content once more must not lead to another model, which is why the pointers are
  // compared.
  repository.SetLiveEvents({.live_events = {{"road", longer}}}, /*future=*/false);
  EXPECT_EQ(models.values.back(), model);
}

TEST_F(CampaignScreensTest, IsOverWhenTheBackendDropsTheEvent) {
  PlayWith();
  const Instant now = loop_.Clock().Now();
  // The opened event carries its end as a point in time, the one from the backend as an offset;
  // 3600 seconds and 1h name the same moment.
  event_->active_end_time = event_->exploration->stages[1].active_end_time = now + 1h;
  LiveEvent running = *event_;
  running.active_end_time_offset = running.exploration->stages[1].active_end_time_offset = 3600;
  repository.SetLiveEvents({.live_events = {{"road", running}}}, /*future=*/false);
  const Recording models(Open());
  EXPECT_TRUE(models.values.back()->closes_at_end);
  EXPECT_EQ(models.values.back()->campaign_end_date, now + 1h);
  // With the event gone from the list, the end moves from an hour ahead to the present moment.
  repository.SetLiveEvents({}, /*future=*/false);
  EXPECT_EQ(models.values.back()->campaign_end_date, now);
  // The end is exactly now, so this also settles the boundary: a stage that ends this instant
  // counts as over.
  event_->exploration->stages[1].active_end_time = now;
  EXPECT_FALSE(Recording(Open()).values.back()->closes_at_end) << "It was over when the player came.";
}

TEST_F(CampaignScreensTest, TheWayToTheBattleLeadsThroughTheDeck) {
  const Recording models(Open());
  // The deck holds "owl" and "bat", so a defeated "fox" changes nothing, while either of the other
  // two leads to the editor. The last two saves have no battle played either, yet no rules are
  // shown on the way to the editor.
  const struct {
    const char* save;
    const char* screen;
    bool explains_rules;
  } cases[] = {
      {"", "deck road 1", true},
      {R"("hasPlayedBattle":true)", "deck road 1", false},
      {R"("hasPlayedBattle":true,"defeatedCharacters":["fox"])", "deck road 1", false},
      {R"("defeatedCharacters":["owl"])", "editor road 1", false},
      {R"("defeatedCharacters":["bat"])", "editor road 1", false},
  };
  for (const auto& [save, screen, explains_rules] : cases) {
    PlayWith(save);
    // Otherwise the rules shown in the first case would count for the later ones too.
    dialogs_.requests.clear();
    models.values.back()->on_war_clicked();
    EXPECT_THAT(OpenedDecks(), ElementsAre(screen)) << save;
    EXPECT_EQ(!dialogs_.requests.empty(), explains_rules) << save;
  }
}

TEST_F(CampaignScreensTest, WithoutAWarlordTheStarterPackComesFirst) {
  PlayWith();
  StoreItemModel starter;
  // Has to equal the campaign's upsell_starter_pack, or the offer would have nothing to do with
  // this campaign.
  starter.id = "STARTER";
  store_.Offer({starter});
  const Recording models(Open());
  models.values.back()->on_war_clicked();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("CampaignUpsellPopUp"));
  EXPECT_THAT(OpenedDecks(), IsEmpty());
  models.values.back()->upsell_model->on_purchase_clicked();
  EXPECT_THAT(store_.purchases, ElementsAre("preview STARTER"));

  // The recording still listens, so the withdrawn offer reaches the model without opening the
  // screen again, and the same click now leads to the deck.
  store_.Offer({});
  EXPECT_FALSE(models.values.back()->upsell_model);
  models.values.back()->on_war_clicked();
  EXPECT_THAT(OpenedDecks(), ElementsAre("deck road 1"));
}

TEST_F(CampaignScreensTest, StrikesAreForgottenOnlyIfThePlayerWantsIt) {
  PlayWith(R"("numStrikes":3)");
  const Recording models(Open());
  TakeRequests();
  // Abort has to come first: whatever it sent would turn up in the check of the second round.
  // After Ok only the last expectation looks, and it finds a single reset.
  for (const DialogResult result : {DialogResult::Abort, DialogResult::Ok}) {
    models.values.back()->on_reset_strikes_clicked();
    EXPECT_THAT(TakeRequests(), IsEmpty());
    dialogs_.HideAllDialogs(result, true);
  }
  EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/road/reset-strikes"));
}

TEST_F(CampaignScreensTest, WhoeverFoundNobodyCanSearchAgain) {
  CampaignScreens& screens = *rooms_.Resolve<CampaignScreens>();
  PlayWith();
  const Recording models(screens.CreatePVPCampaignMatchRetryModel());
  TakeRequests();
  models.values.back()->on_retry_clicked();
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "There was no campaign yet.";

  // Showing a campaign is what gives the retry its target; the model made before that picks it up.
  screens.ShowCampaignScreen(event_, {}, 1);
  models.values.back()->on_retry_clicked();
  EXPECT_THAT(OpenedDecks(), ElementsAre("deck road 1"));
  EXPECT_THAT(Last().request.body,
              testing::HasSubstr(R"("campaign_id":"road","response":"try_again","player_rank":0)"));
  models.values.back()->on_dismiss_clicked();
  EXPECT_THAT(Last().request.body, testing::HasSubstr(R"("response":"dismiss")"));
  // The decks were emptied by the check after the retry, so this one speaks of the dismissal
  // alone.
  EXPECT_THAT(OpenedDecks(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
