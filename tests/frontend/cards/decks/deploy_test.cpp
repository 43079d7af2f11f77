/*
 * Follows a deploy from the press to the start of a battle against a fake backend: the deck is
 * saved if it changed, its tab is saved, a search is sent, and the answer starts a battle or
 * brings the player back. Tests answer or refuse the requests in turn and call Pass to let the
 * consequences happen. The loading screen records its steps and cancels on demand. BossTest adds
 * decks that an event replaces for the fight, and checks that the player's own deck is restored
 * afterwards.
 */
#include "foundation/requests/request_exception.h"
#include "frontend/cards/decks/deck_actions.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/fake_decks.h"

#include "deck_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// The two saves that come before a search, in the order in which they are sent.
constexpr char put_deck[] = "/players/v4/me/decks/deck_war", put_tab[] = "/players/v4/me/deck-tab/deck_war";
constexpr char found[] = R"({"server":"here","joinToken":"token"})";

class DeployTest : public DeckTest {
 protected:
  DeployTest() {
    // Stored before Begin, so the deck is there from the start and counts as unchanged.
    Store("deck_war", {"Wa"});
    Begin();
  }

  void Answer(std::size_t index, const std::string& body = "{}") {
    http.sent.at(index).Answer(body);
    Pass();
  }
  // The search is under way, and nothing else.
  FakeHttp::Exchange& Search(const DeckPurpose& purpose = {}) {
    // Nothing in the deck has changed, so the last request is the save of the tab. Answering it
    // brings out the search, which is then the last one.
    actions_->Deploy(purpose);
    Last().Answer("{}");
    Pass();
    return Last();
  }
  std::vector<std::string> Steps() { return std::exchange(loading_screen_.steps, {}); }
  // Unlike Steps this does not empty the record: it lists the battles begun since the fixture was
  // made.
  std::vector<std::string> Battles() {
    std::vector<std::string> decks;
    for (const auto& options : battles_begun_.values) decks.push_back(options->deck_name);
    return decks;
  }

  const Shared<DeckActions> actions_ = decks_.Resolve<DeckActions>();
  const Recording<Shared<BattleStartOptions>> battles_begun_{
      services.Resolve<IGameStateService>()->StartBattleRequests()};
};

TEST_F(DeployTest, ADeckIsSavedBeforeItFightsAndFightsOnce) {
  // Leaves a change that is not saved yet, so both the deck and its tab have to be sent.
  service_->AddBodyguard("b", "", -1);
  dialogs_.ShowDialog({});
  actions_->Deploy({});
  // The second press comes while the first is being handled and must add neither a loading step
  // nor a request.
  actions_->Deploy({});
  EXPECT_THAT(Steps(), ElementsAre("load Battle"));
  EXPECT_THAT(TakeRequests(), ElementsAre(put_deck, put_tab));
  // The saves are answered in reverse, the tab before the deck, so the outcome must not depend on
  // their order.
  Answer(taken - 1);
  Answer(taken - 2);
  Pass(50ms);
  Pass();
  TakeRequests();
  // The backend's current state is delivered before the search is looked for.
  Last().Answer(ToJsonText(backend_));
  Pass();
  EXPECT_EQ(Last().request.body, R"({"deckName":"deck_war","rank":0,"leaderboardId":null,"warId":null})");
  // Another press during the search sends nothing, so the last request is still the search and one
  // battle begins.
  actions_->Deploy({});
  Last().Answer(found);
  EXPECT_THAT(Battles(), ElementsAre("deck_war"));
  // The dialog opened at the start must be gone once the battle begins.
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  EXPECT_THAT(Steps(), IsEmpty());
}

TEST_F(DeployTest, EachBattleIsAskedForInItsOwnWay) {
  auto event = std::make_shared<LiveEvent>();
  event->id = "road";
  // Two stages, so that index 1 in the first case is valid and leads to the id "gap" rather than
  // to the first stage.
  event->exploration.emplace().stages.resize(2);
  event->exploration->stages[1].id = "gap";
  auto season = std::make_shared<LiveEvent>();
  season->id = "frost";
  season->season = std::make_shared<const Season>(Season{.hide_trophies = true});
  // What the purpose holds decides the request and the mode: an event with a stage sends its index
  // and plays as a campaign, a season is ranked, and a training cage puts cage and battle into the
  // path, "c1" and 3 giving "c1/3".
  const struct {
    DeckPurpose purpose;
    const char* path;
    const char* body;
    GameMode mode;
  } cases[] = {
      {{event, false, 1}, "gap", R"({"stageIndex":1})", GameMode::Campaign},
      {{season}, "frost", "", GameMode::Ranked},
      {{{}, false, {}, {}, TrainingCageBattleDeckEdit{"c1", 3}}, "c1/3", "", GameMode::TrainingCage},
  };
  for (const auto& [purpose, path, body, mode] : cases) {
    FakeHttp::Exchange& request = Search(purpose);
    EXPECT_THAT(request.request.address, testing::HasSubstr(path));
    EXPECT_EQ(request.request.body, body);
    request.Answer(found);
    const BattleStartOptions& options = *battles_begun_.values.back();
    EXPECT_EQ(options.game_mode, mode);
    // Only the season in these cases hides trophies, and it is the only ranked one.
    EXPECT_EQ(options.hide_trophies, mode == GameMode::Ranked);
  }
}

class BossTest : public DeployTest {
 protected:
  BossTest() {
    DeckConfig rules;
    // Whatever the player has built, this event fights with warlord V and bodyguard c.
    rules.global_override = DeckOverride{CardOverride{"V", 2}, {{"c", 3}}};
    const auto event = std::make_shared<LiveEvent>();
    event->id = "boss";
    event->campaign = std::make_shared<const Campaign>(Campaign{.decks = DecksConfig{rules}});
    boss_ = {event};
    Store("boss", {"Wa", "Wab"});
    ReceiveProfile();
    service_->SetCurrentDeckId("boss");
  }

  // What the backend has been told since the last time, in the letters of the fixture.
  std::vector<std::string> TakeDecks() {
    std::vector<std::string> decks;
    for (const std::string& body : TakeSaves()) {
      const auto save = FromJsonText<PlayerUpdateDecksRequest>(body);
      // One string for each save, one word for each tab: warlord W with the tabs a and ab reads
      // "Wa Wab".
      std::string& text = decks.emplace_back();
      for (const auto& bodyguards : save.decks) {
        text += (text.empty() ? "" : " ") + save.warlord;
        for (const std::string& id : bodyguards) text += id;
      }
    }
    return decks;
  }
  // Takes a boss fight as far as its search. The event's deck is written to both tabs, hence "Vc
  // Vc", and once both saves are answered nothing more may be sent before the battle is decided.
  FakeHttp::Exchange& FightBoss() {
    actions_->Deploy(boss_);
    EXPECT_THAT(TakeDecks(), ElementsAre("Vc Vc"));
    LastTo("/me/decks/").Answer("{}");
    LastTo("/me/deck-tab/").Answer("{}");
    Pass();
    EXPECT_THAT(TakeDecks(), IsEmpty());
    return Last();
  }

  DeckPurpose boss_;
};

TEST_F(BossTest, HisOwnDeckComesBackHoweverTheSearchEnds) {
  const std::pair<const char*, std::function<void(FakeHttp::Exchange&)>> ends[] = {
      {"found", [](FakeHttp::Exchange& search) { search.Answer(found); }},
      {"refused", [](FakeHttp::Exchange& search) { search.Refuse("insufficient_energy"); }},
      {"cancelled", [&](FakeHttp::Exchange&) { loading_screen_.cancel(); }},
  };
  // The rounds share one fixture, so each also proves that the one before left the player's own
  // deck in place and a new deploy possible.
  for (const auto& [how, end] : ends) {
    SCOPED_TRACE(how);
    FakeHttp::Exchange& search = FightBoss();
    // Leaving and returning to the game must not bring the own deck back too early, or the battle
    // would be fought with it.
    lifecycle_.SetPaused(true);
    lifecycle_.SetPaused(false);
    EXPECT_THAT(TakeDecks(), IsEmpty()) << "The battle is still being made.";
    end(search);
    EXPECT_THAT(TakeDecks(), ElementsAre("Wa Wab"));
    LastTo("/me/decks/").Refuse("broken");
    // Long enough for the refused save to be sent again.
    Pass(3s);
    EXPECT_THAT(TakeDecks(), ElementsAre("Wa Wab")) << "It goes on until the backend has it.";
    LastTo("/me/decks/").Answer("{}");
    Pass();
    ReceiveProfile();
    EXPECT_THAT(TabsOf("boss"), ElementsAre("Wa", "Wab"));
  }
}

TEST_F(BossTest, HisOwnDeckOutlivesTheGame) {
  FightBoss();
  // The backend now holds the event's deck, as it would if the game had ended during the search.
  Store("boss", {"Vc", "Vc"});
  const auto restart = [&] {
    ReceiveProfile();
    // A new container makes a new deck service, which has to find the player's deck in what was
    // stored, not in memory.
    Container next(services, Decks());
    const auto service = next.Resolve<IDeckService>();
    return TakeDecks();
  };
  EXPECT_THAT(restart(), ElementsAre("Wa Wab"));
  EXPECT_THAT(restart(), ElementsAre("Wa Wab")) << "The first one was never heard of again.";
  // The backend no longer holds the event's deck, so restoring would overwrite newer work. What
  // was remembered is dropped as well: even when "Vc Vc" returns, nothing is sent.
  Store("boss", {"Vd"});
  EXPECT_THAT(restart(), IsEmpty()) << "He has built another one elsewhere.";
  Store("boss", {"Vc", "Vc"});
  EXPECT_THAT(restart(), IsEmpty());
}

TEST_F(BossTest, ADeviceWithoutRoomHoldsNobodyUp) {
  // Set before the fight, so the failure strikes while the own deck is being put aside.
  files_.saved = Fail<Unit>(std::runtime_error("full"));
  FightBoss().Answer(found);
  EXPECT_THAT(Battles(), ElementsAre("boss"));
}

TEST_F(DeployTest, AFailureLeadsBackAndIsReportedOnce) {
  // One failure for each stage: the save of the tab, the search, and an answer that leads to no
  // battle and is reported as match_not_found.
  const std::pair<const char*, std::function<void()>> failures[] = {
      {"tab",
       [&] {
         actions_->Deploy({});
         Last().Refuse("tab");
       }},
      {"search", [&] { Search().Refuse("search"); }},
      {"match_not_found", [&] { Search().Answer(R"({"server":"here","joinToken":""})"); }},
  };
  for (const auto& [code, fail] : failures) {
    SCOPED_TRACE(code);
    fail();
    Pass();
    EXPECT_THAT(Steps(), ElementsAre("load Battle", "unload Battle"));
    ASSERT_THAT(errors.reports, SizeIs(1));
    EXPECT_EQ(errors.reports[0].code, code);
    // Cleared so that the next round again expects exactly one report.
    errors.reports.clear();
  }
  EXPECT_THAT(Battles(), IsEmpty());
}

TEST_F(DeployTest, WhereNoOtherPlayerIsThereAnotherSearchIsOffered) {
  const auto event = std::make_shared<LiveEvent>();
  event->id = "duels";
  event->campaign = std::make_shared<const Campaign>(Campaign{.matchmaking = {{CampaignMatchmakingType::syncPvP}}});
  // Against other players, a refusal with match_not_found and an answer without a server both
  // offer a retry instead of reporting an error. Any other code, such as "broken" below, is still
  // reported.
  const std::function<void()> failures[] = {[&] { Search({event}).Refuse("match_not_found"); },
                                            [&] { Search({event}).Answer("{}"); }};
  for (const auto& fail : failures) {
    fail();
    Pass();
    EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("PVPCampaignMatchRetry"));
    EXPECT_THAT(Steps(), ElementsAre("load Battle", "unload Battle"));
    dialogs_.requests.clear();
  }
  EXPECT_THAT(errors.reports, IsEmpty());
  Search({event}).Refuse("broken");
  Pass();
  EXPECT_THAT(errors.reports, SizeIs(1));
  EXPECT_THAT(Battles(), IsEmpty());
}

TEST_F(DeployTest, TheLoadingScreenGoesAlsoIfAllFailsAtOnce) {
  struct BrokenDecks final : FakeDecks {
    // Fails during the call itself, so the end of the deploy arrives before Deploy has returned.
    Observable<Unit> SaveDeck(const std::string&, int) override { return Fail<Unit>(RequestException("", "broken")); }
  } broken;
  const Subscription bound = decks_.Bind<IDeckService>(&broken);
  // Made after the binding so that it receives the broken service; actions_ was resolved earlier
  // and would not.
  const auto actions = decks_.Create<DeckActions>();
  actions->Deploy({});
  EXPECT_THAT(Steps(), ElementsAre("load Battle", "unload Battle"));
  EXPECT_FALSE(actions->IsDeploying());
}

TEST_F(DeployTest, ACancelledSearchIsOver) {
  FakeHttp::Exchange& search = Search();
  // The time is sent in whole seconds, cut off rather than rounded: 12.7 becomes 12.
  time_->Advance(12'700ms);
  loading_screen_.cancel();
  EXPECT_FALSE(search.IsAwaited());
  EXPECT_EQ(Last().request.body,
            R"({"deckName":"deck_war","liveEventId":null,"explorationStageIndex":-1,"traingCageId":null,)"
            R"("trainingBattleIndex":-1,"searchTime":12})");
  // Late answers must change nothing: the old search starts no battle, and the refused notice of
  // the cancelling is not reported.
  search.Answer(found);
  Last().Refuse("broken");
  Pass();
  EXPECT_THAT(Battles(), IsEmpty());
  EXPECT_THAT(errors.reports, IsEmpty());
  EXPECT_THAT(Steps(), ElementsAre("load Battle", "unload Battle"));
  Search().Answer(found);
  EXPECT_THAT(Battles(), SizeIs(1)) << "The player may try again.";
}

TEST_F(DeployTest, ACancelledSaveGoesOnAndIsReportedIfItFails) {
  service_->AddBodyguard("b", "", -1);
  actions_->Deploy({});
  // The first request not yet taken, which is the save of the deck.
  FakeHttp::Exchange& save = http.sent.at(taken);
  loading_screen_.cancel();
  // Cancelling drops a search but not a save, or the player's change would be lost.
  EXPECT_TRUE(save.IsAwaited());
  save.Refuse("broken");
  Pass();
  EXPECT_THAT(errors.reports, IsEmpty()) << "It is tried once more.";
  Last().Refuse("broken");
  Pass();
  EXPECT_THAT(errors.reports, SizeIs(1));
  EXPECT_THAT(TabsOf("deck_war"), ElementsAre("Wab*"));
}

TEST_F(DeployTest, WhoCancelsABattleThatWasFoundLeavesIt) {
  Search().Answer(found);
  loading_screen_.cancel();
  // The battle already exists, so it has to be left by disconnecting; the loading screen is not
  // told to unload here.
  EXPECT_THAT(battles_.TakeSent(), ElementsAre("disconnect"));
  EXPECT_THAT(Steps(), ElementsAre("load Battle"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
