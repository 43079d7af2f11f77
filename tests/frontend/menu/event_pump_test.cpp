/*
 * Drives the pump that plays a profile's events one after another, has them cleared and only then
 * lets the profile be displayed, with messages, offers and store visits following when the menu is
 * free. One fake object stands behind most of the pump's services and writes each call into a
 * diary, so a test reads the order of calls as one line of text. Tests queue a profile or publish
 * through a subject, step some frames, close dialogs by hand and take the diary. Taking it also
 * empties it, so each expectation covers what happened since the last one.
 */
#include "api/records/card_data.h"
#include "engine/device/link_opener.h"
#include "engine/routines/routines.h"
#include "frontend/accounts/i_account_service.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/menu/frontend_event_pump.h"
#include "frontend/menu/i_battle_screen_service.h"
#include "frontend/menu/i_top_bar_service.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/rewards/rank_up_view.h"
#include "frontend/social/i_message_service.h"
#include "frontend/social/in_app_message_model.h"
#include "support/fake_accounts.h"
#include "support/fake_customisations.h"
#include "support/fake_dialogs.h"
#include "support/fake_live_events.h"
#include "support/fake_profiles.h"
#include "support/fake_scene_loader.h"
#include "support/fake_store.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/dialogs/shown_dialog.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// What the menu calls. Each notes it, and what the player would watch lasts until the test ends it.
struct Features final : FakeAccounts,
                        IBattleScreenService,
                        FakeCustomisations,
                        IFrontendController,
                        IGachaService,
                        FakeLiveEvents,
                        IMessageService,
                        FakeProfiles,
                        FakeStore,
                        ITabProvider,
                        ITopBarService {
  explicit Features(Diary& diary) : diary(diary) {}

  // Writes at the time of the call, whether or not the caller subscribes to the result.
  Observable<Unit> Note(const std::string& event) {
    diary.Note(event);
    return Return(Unit());
  }
  // Stands for anything the player watches. The name is taken by value because the coroutine goes
  // on after the caller's string is gone. A name equal to the failing one throws after its first
  // note, so the diary shows a start without an end.
  Routine Play(std::string name) {
    diary.Note(name);
    if (name == failing) throw std::runtime_error("broken");
    co_await Until([this] { return !is_playing; });
    diary.Note("end of " + name);
  }

  void SetBattleRewardHandlers(BattleRewardHandlers) override {}
  Observable<Shared<GachaSlotModel>> CreateGachaSlotModel(int) override { return {}; }
  Observable<Shared<KillPackModel>> CreateKillPackModel() override { return {}; }
  Observable<Shared<FreePackModel>> CreateFreePackModel() override { return {}; }
  Observable<Shared<FreePackModel>> CreateAdFreePackModel() override { return {}; }
  Routine RevealGachaPackContents(Shared<const AwardItemsEvent> event) override { return Play("items " + event->id); }
  Routine HandleReceiveBattleRewardsEvent(Shared<const ReceiveBattleRewardsEvent>) override { return Play("battle"); }
  Observable<Unit> ClearPlayerEvents(const std::vector<std::string>& ids, bool) override {
    std::string list;
    for (const std::string& id : ids) list += ' ' + id;
    // An empty list is passed over silently, so a profile without events leaves the diary blank.
    return ids.empty() ? Return(Unit()) : Note("clear" + list);
  }
  Observable<Unit> ClearPlayerEvent(const std::string& id, bool) override { return Note("clear one " + id); }

  // Fails in two ways that the pump tells apart: after a plain error the event still counts as
  // handled, while a dialog that was not shown leaves it to come again.
  Routine RevealLiveEventContents(Shared<const AwardItemsEvent>) override {
    if (failing == "report") throw std::runtime_error("broken");
    if (failing == "screen") throw DialogNotShownError("CampaignReport");
    co_return;
  }
  Routine HandleTrophiesAwardedEvent(Shared<const TrophiesAwardedEvent>) override { return Play("trophies"); }
  Observable<BattlepassUpsellReason> GetBattlepassUpsellReason() override { return upsell; }
  void ShowBattlepassUpsellPopup(BattlepassUpsellReason reason) override { Note("offer " + NameOf(reason)); }

  Routine XPRewardAnimStart(int xp) override { return Play("xp " + ToText(xp)); }
  Observable<Shared<TopBarModel>> CreateTopBarModel() override { return {}; }

  Observable<int> TabCTAValue() const override { return {}; }
  Observable<Unit> RefreshStoreItems() override { return Note("store"); }

  Observable<Unit> ShowEditCustomisationScreen() override { return Note("customise"); }
  Observable<Unit> RefreshCustomisations() override { return Note("customisations"); }
  Observable<std::map<CustomisationType, int>> NewCustomisationsCount() const override { return {}; }
  Observable<std::string> GetDescription(const CustomisationItemId&) override { return {}; }
  Observable<Unit> ShowPlayerProfile(const std::string& id) override { return Note("profile of " + id); }
  Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState>) override { return {}; }

  Observable<std::vector<InAppMessage>> Messages() const override { return messages; }
  void GetMessages(const std::string&) override {}
  Observable<Unit> SendMessageFeedback(const InAppMessage& message, MessageFeedbackType feedback) override {
    // Indexed by the enum's value, so the order of these names must stay that of the feedback
    // types.
    constexpr const char* names[] = {"delivered ", "displayed ", "dismissed "};
    return Note(names[static_cast<int>(feedback)] + message.delivery_id);
  }

  void ShowAccountLogin() override { Note("offer account"); }

  void ScrollToInitialScreen(bool) override {}
  void ScrollToBattleMode(BattleMode mode, bool) override { Note("mode " + NameOf(mode)); }
  void ReturnToTraining() override {}

  void StopScrolling() override {}
  Observable<bool> IsScrolling() const override { return {}; }
  Observable<bool> IsAtRest() const override { return is_at_rest; }
  Canvas* RootCanvas() const override { return nullptr; }
  std::string GetCurrentUILocation() const override { return {}; }

  Observable<std::vector<TabDefinition>> TabDefinitions() const override { return tabs; }
  Observable<int> ActiveTab() const override { return active_tab; }
  void ActivateTab(const MainScreenDefinition* definition, int, bool) override { Note("go " + definition->scene_name); }
  void ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition,
                                              const ScrollTargetDefinition* place, int, std::optional<float>,
                                              bool) override {
    std::string to;
    // Writes the thing if the place names one and the offset otherwise, so an offset of 7 reads as
    // "to 7" and an offer as "to OFFER".
    if (place) to = " to " + (place->thing.empty() ? ToText(place->offset) : place->thing);
    Note("go " + definition->scene_name + to);
  }

  Diary& diary;
  // While this is true, whatever plays stays unfinished, which lets a test look at the pump in the
  // middle of an event.
  bool is_playing = false;
  std::string failing;
  BehaviourSubject<BattlepassUpsellReason> upsell{BattlepassUpsellReason::None};
  BehaviourSubject<std::vector<InAppMessage>> messages{{}};
  BehaviourSubject<std::vector<TabDefinition>> tabs{{}};
  BehaviourSubject<bool> is_at_rest{true};
  BehaviourSubject<int> active_tab{2};
};

// Receives the model when a message's dialog is configured, so that CloseDialog can press the
// message's buttons.
struct MessageView final : ViewModelOf<InAppMessageModel> {
  void OnModelChanged() override {}
};

// Writes an event as the backend does.
std::string EventText(const std::string& id, const std::string& type, const std::string& members = {}) {
  // The members are appended as they are and must bring their own leading comma. With the id a,
  // the type xp-awarded and a currency member the result is
  // {"id":"a","t":"xp-awarded","currency":{"XP":30}}.
  return R"({"id":")" + id + R"(","t":")" + type + '"' + members + '}';
}

class EventPumpTest : public StageTest {
 protected:
  EventPumpTest() {
    install_ = [](Installation& game) { game.Components<FrontendEventPump, MessageView>(); };
    // These assets refer to one another by name: the shop opens at offset 7 by default, and its
    // mapping leads the id GM to the place at offset 9.
    Write("place.xml", "<ScrollTargetDefinition offset='7'/>");
    Write("gems.xml", "<ScrollTargetDefinition offset='9'/>");
    Write("places.xml",
          "<IdToScrollTargetMapping><idToScrollTarget id='GM' scrollTarget='gems'/></IdToScrollTargetMapping>");
    Write("shop.xml",
          "<MainScreenDefinition sceneName='MainShopControl' scrollTargetDefinition='place' "
          "scrollTargetMapping='places'/>");
    Write("collection.xml", "<MainScreenDefinition sceneName='MainCardsCollectionControl'/>");
    Write("battle.xml", "<MainScreenDefinition sceneName='MainBattleControl'/>");
    Show("<object name='screens'><MessageView/></object>");
    GameState& state = state_.emplace();
    static int players = 0;  // whose handled events outlive the test
    state.repository.SetPlayerID("player" + ToText(++players));
    state.repository.SetInitFlags(InitFlags::CardDatabase | InitFlags::Store);
    // The pump takes its services from this container, so all of them are bound before it is added
    // and activated.
    BindAll(Object("canvas").GetContainer());
    pump_ = Object("canvas").AddComponent<FrontendEventPump>();
    pump_->Activation();
  }

  // Binds one object under each of the named contracts. The service is passed by reference and
  // bound by address, so it has to outlive the binding, which ends when bound_ is cleared.
  template <class... Contracts, class Service>
  void Bind(Container& container, Service& service) {
    (bound_.Add(container.Bind<Contracts>(&service)), ...);
  }
  void BindAll(Container& container) {
    Bind<IAccountService, IBattleScreenService, ICustomisationService, IFrontendController, IGachaService,
         ILiveEventService, IMessageService, IProfileService, IStoreService, ITabProvider, ITopBarService>(container,
                                                                                                           features_);
    Bind<IDialogService>(container, dialogs_);
    Bind<ISceneLoader>(container, loader_);
    Bind<GameStateRepository>(container, state_->repository);
    Bind<IConfigService>(container, state_->config);
    Bind<IErrorService>(container, state_->errors);
    Bind<IGameConfig>(container, state_->settings);
    Bind<IRewardedAdService>(container, state_->publisher);
    Bind<IGameLogger>(container, *state_->services.Resolve<IGameLogger>());
    Bind<LinkOpener>(container, links_);
  }

  void TearDown() override {
    // The pump goes first because it still uses the bound services, and the state goes last
    // because bindings point into it.
    pump_->Destroy();
    bound_.Clear();
    state_.reset();
    StageTest::TearDown();
  }

  // A new profile with these events, and some frames.
  Shared<PlayerProfile> Arrive(const std::string& events, ProfileType type = ProfileType::Fetched) {
    // The rank of 5 decides which store items are open to the player: one from rank 5 on is, one
    // from rank 6 on is not.
    const auto profile = ProfileWith(Format(R"("events":[{0}],"rank":5)", events));
    profile->profile_type = type;
    profile->id = state_->repository.PlayerID();
    state_->repository.QueuePlayerProfile(profile);
    // Enough frames for events that end at once to be played and cleared, so a test can read the
    // outcome straight away.
    Client().Step(15);
    return profile;
  }
  bool IsDisplayed(const Shared<PlayerProfile>& profile) {
    // Subscribes and compares what comes at once. There has to be exactly one value, and it must
    // be this very profile object, not an equal one.
    return Recording(state_->repository.PlayerProfile()).values == std::vector<Shared<const PlayerProfile>>{profile};
  }

  // The player sees the oldest dialog, presses one of its buttons and so closes it.
  void CloseDialog(Delegate<> InAppMessageModel::*button = nullptr) {
    // Holds the request itself, since it is erased from the list before it is closed. Fails if no
    // dialog is open.
    const auto dialog = dialogs_.requests.at(0);
    // The fake opens no scene, so the test does what a shown dialog would: it fills the content
    // and then reports that it has the focus. Only after the first of these does the view have a
    // model whose button can be pressed.
    dialog->parameters.configure(Object("canvas"));
    dialog->parameters.focus(Object("canvas"));
    if (button) ((*The<MessageView>("screens").Model()).*button)();
    dialogs_.requests.erase(dialogs_.requests.begin());
    dialog->Close(DialogResult::Ok, false);
    Client().Step(15);
  }
  // In the store, from this rank on.
  Shared<StoreItemModel> FeatureItem(int rank) {
    const auto item = std::make_shared<StoreItemModel>();
    item->id = "OFFER";
    item->rank_unlock = rank;
    item->is_focused = true;
    features_.items.OnNext({item});
    // The item is published in the item list and also as visible in a category. The coins category
    // before it has none, so the item must be searched for beyond the first one.
    features_.categories.OnNext(
        {std::make_shared<StoreCategoryModel>(StoreCategoryModel{.tab_id = "coins"}),
         std::make_shared<StoreCategoryModel>(StoreCategoryModel{.visible_items = {item}, .tab_id = "offers"})});
    return item;
  }
  void AddTab(const char* screen, bool is_open = true) {
    // Works on a copy and publishes the whole list again, as subscribers hear only of what goes
    // through OnNext.
    auto tabs = features_.tabs.Value();
    tabs.push_back({.definition = Get<Assets>().Get<MainScreenDefinition>(screen), .is_interactable = is_open});
    features_.tabs.OnNext(tabs);
  }
  void Configure(const std::string& document) { state_->layers.SetOverrides({document}); }

  std::optional<GameState> state_;
  // The diary belongs to the base class and so exists before this reference to it is taken.
  Features features_{diary_};
  FakeDialogs dialogs_;
  FakeSceneLoader loader_;
  // Puts the address into the diary in place of opening it.
  LinkOpener links_{[this](const std::string& address) { diary_.Note("open " + address); }};
  Subscriptions bound_;
  Ref<FrontendEventPump> pump_;
};

TEST_F(EventPumpTest, PlaysEventsInTheirOrderAndThenShowsTheProfile) {
  // Holds the first event open, so the second profile arrives while the pump is still busy with
  // the first.
  features_.is_playing = true;
  const auto profile = Arrive(EventText("a", "xp-awarded", R"(,"currency":{"XP":30})") + ',' +
                              EventText("b", "award-items") + ',' + EventText("c", "honour-rank-changed"));
  const auto next = Arrive("");
  EXPECT_EQ(diary_.Take(), "xp 30");
  EXPECT_FALSE(IsDisplayed(profile));
  features_.is_playing = false;
  Client().Step(15);
  EXPECT_EQ(diary_.Take(), "end of xp 30, clear one a, items b, end of items b");
  // The rank change waits for its dialog to be closed, and the profile waits with it.
  ASSERT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("RankUp"));
  EXPECT_FALSE(IsDisplayed(profile));
  CloseDialog();
  // The closing call names all three events, also those that were cleared singly before.
  EXPECT_EQ(diary_.Take(), "store, customisations, clear one c, clear a b c");
  // The second profile had been waiting behind the first, so once the events are done the newest
  // one is displayed.
  EXPECT_TRUE(IsDisplayed(next));
}

TEST_F(EventPumpTest, WhatABattleHasBroughtIsNewsOnlyInAFetchedProfile) {
  const std::string events = EventText("a", "receive-reward") + ',' + EventText("b", "trophy-delta") + ',' +
                             EventText("c", "xp-awarded") + ',' + EventText("d", "award-items");
  Arrive(events, ProfileType::InitialServer);
  // From an initial profile only the awarded items are played, but all four events are cleared, so
  // the other three do not linger.
  EXPECT_EQ(diary_.Take(), "items d, end of items d, clear a b c d");
  // Nor is it when the same events are fetched before they have been cleared.
  Arrive(events);
  // The same ids are fetched now, yet nothing plays. The pump remembers what it has dealt with and
  // merely asks again for the clearing.
  EXPECT_EQ(diary_.Take(), "clear a b c d");
  Arrive(EventText("e", "receive-reward") + ',' + EventText("f", "trophy-delta"));
  EXPECT_EQ(diary_.Take(), "battle, end of battle, trophies, end of trophies, clear e f");
  // A profile that was held up on its way.
  Arrive(events);
  // Other events have been played since, and the ids from the first profile are still remembered.
  EXPECT_EQ(diary_.Take(), "clear a b c d");
}

TEST_F(EventPumpTest, AFailureEndsOnlyItsEvent) {
  // An event without a currency plays as "xp 0", which is the name that fails here.
  features_.failing = "xp 0";
  const auto profile = Arrive(EventText("a", "xp-awarded") + ',' + EventText("b", "trophy-delta"));
  // The first event has no end, but the second plays, both are cleared and the profile is
  // displayed.
  EXPECT_EQ(diary_.Take(), "xp 0, trophies, end of trophies, clear a b");
  EXPECT_TRUE(IsDisplayed(profile));
  features_.failing = "report";
  Arrive(EventText("c", "award-items"));
  // The report failed before the items were played, and they are played all the same.
  EXPECT_EQ(diary_.Take(), "items c, end of items c, clear c");
  EXPECT_EQ(Client().TakeErrors().size(), 1u) << "The other one is in the game's log.";
}

TEST_F(EventPumpTest, AnEventThatShowsNothingForLongIsGivenUp) {
  features_.is_playing = true;
  const auto profile = Arrive(EventText("a", "trophy-delta"));
  // One frame of 29 seconds stays just under the pump's patience. The ten minutes with a visible
  // dialog do not count against it, and the wait begins anew afterwards: without that, the two
  // spells of 29 seconds would add up to 58 and the event would be gone already.
  Client().Step(1, 29s);
  dialogs_.is_visible.OnNext(true);
  Client().Step(1, 10min);
  dialogs_.is_visible.OnNext(false);
  Client().Step(1, 29s);
  EXPECT_FALSE(IsDisplayed(profile));
  // Three more seconds make 32 and end the wait. The diary then has no "end of trophies", because
  // the routine was given up in the middle.
  Client().Step(3, 1s);
  EXPECT_TRUE(IsDisplayed(profile));
  EXPECT_EQ(diary_.Take(), "trophies, clear one a, clear a");
}

TEST_F(EventPumpTest, ARankUpThatCouldNotBeShownComesAgain) {
  const std::string events = EventText("a", "rank-changed") + ',' + EventText("b", "trophy-delta");
  const auto profile = Arrive(events);
  // Aborting takes the dialog away without the player having closed it. The rank change is left
  // out of the clearing, while the event behind it goes on as usual.
  dialogs_.HideAllDialogs(DialogResult::Abort, true);
  Client().Step(15);
  EXPECT_EQ(diary_.Take(), "trophies, end of trophies, clear b");
  EXPECT_TRUE(IsDisplayed(profile));
  Arrive(events);
  CloseDialog();
  // Only the rank change is shown again. The trophies were played the first time and are merely
  // cleared once more.
  EXPECT_EQ(diary_.Take(), "store, customisations, clear one a, clear a b");
  EXPECT_EQ(Client().TakeErrors().size(), 1u);
}

TEST_F(EventPumpTest, AReportThatCouldNotBeShownComesAgainWithItsPrizes) {
  features_.failing = "screen";
  Arrive(EventText("a", "award-items"));
  // Neither prizes nor clearing: the report comes before the items, so if its screen does not
  // open, the whole event is left for the next fetch.
  EXPECT_EQ(diary_.Take(), "");
  features_.failing = "";
  Arrive(EventText("a", "award-items"));
  EXPECT_EQ(diary_.Take(), "items a, end of items a, clear a");
  EXPECT_EQ(Client().TakeErrors().size(), 1u);
}

TEST_F(EventPumpTest, NothingIsShownBeneathTheLoadingScreen) {
  loader_.is_shown.OnNext(true);
  features_.is_at_rest.OnNext(false);
  Arrive(EventText("a", "trophy-delta"));
  features_.messages.OnNext({{.delivery_id = "1"}});
  // Three minutes, far longer than a silent event is given. Time spent beneath the loading screen
  // must not use up the patience for an event that has not begun.
  Client().Step(3, 1min);
  EXPECT_EQ(diary_.Take(), "");
  loader_.is_shown.OnNext(false);
  features_.is_at_rest.OnNext(true);
  Client().Step(15);
  // Events come before messages, even though both were waiting for the same moment.
  EXPECT_EQ(diary_.Take(), "trophies, end of trophies, clear a, delivered 1");
}

TEST_F(EventPumpTest, TheNextMenuGoesOnWhereTheLastOneEnded) {
  const auto profile = Arrive(EventText("a", "rank-changed") + ',' + EventText("b", "rank-changed"));
  CloseDialog();
  diary_.Take();
  const auto open = dialogs_.requests.at(0);
  // An empty routine means that the menu has nothing to wait for when it closes. The open dialog
  // is aborted on the way.
  EXPECT_TRUE(pump_->Cleanup().IsEmpty());
  EXPECT_EQ(Recording(open->Result()).values, std::vector{DialogResult::Abort});
  // The fake would keep the aborted request, and the count further down should see only what the
  // next activation opens.
  dialogs_.requests.clear();
  Arrive("");
  // A profile that arrives while the pump is inactive does not push aside the unfinished one
  // before it.
  EXPECT_FALSE(IsDisplayed(profile));
  pump_->Activation();
  Client().Step(15);
  // Just one dialog, for the second rank change: the first was closed by the player and is not
  // shown again.
  ASSERT_EQ(dialogs_.requests.size(), 1u);
  CloseDialog();
  EXPECT_EQ(diary_.Take(), "store, customisations, clear one b, clear a b");
}

TEST_F(EventPumpTest, OffersOneThingForEachProfileAndNothingOnTopOfADialog) {
  Configure(R"({"frontend":{"accountLoginPrompt":true}})");
  features_.upsell.OnNext(BattlepassUpsellReason::NewSeason);
  Arrive("", ProfileType::InitialLocal);
  // The profile stored on the device brings no offer, even though two are ready.
  EXPECT_EQ(diary_.Take(), "");
  Arrive("", ProfileType::InitialServer);
  // The account comes first, and the new season has to wait for another profile.
  EXPECT_EQ(diary_.Take(), "offer account");
  dialogs_.ShowDialog({.content_scene_name = "AccountLoginScreen"});
  Arrive("");
  dialogs_.HideAllDialogs(DialogResult::Abort, true);
  Client().Step(15);
  // The chance of that profile passed while a dialog was open, and closing the dialog does not
  // bring it back.
  EXPECT_EQ(diary_.Take(), "");
  Arrive("");
  EXPECT_EQ(diary_.Take(), "offer NewSeason");
  EXPECT_TRUE(state_->settings.current.battlepass_upsell_last_shown_at.Contains(BattlepassUpsellReason::NewSeason));
}

TEST_F(EventPumpTest, LeadsToAFeaturedItemOnceWhenTheMenuIsAtRest) {
  Configure(R"({"frontend":{"isFocusStoreEnabled":true}})");
  const Shared<StoreItemModel> item = FeatureItem(6);
  AddTab("battle");
  Arrive("");
  Arrive("");
  AddTab("shop");
  EXPECT_EQ(diary_.Take(), "") << "The player's rank is too low.";
  // Changed in place, which nobody notices until the item is published again below. Now the rank
  // is enough, and only the moving menu still stands in the way.
  item->rank_unlock = 5;
  features_.is_at_rest.OnNext(false);
  features_.items.OnNext({item});
  EXPECT_EQ(diary_.Take(), "");
  features_.is_at_rest.OnNext(true);
  // Coming to rest is enough to set it off, without a further frame.
  EXPECT_EQ(diary_.Take(), "go MainShopControl to OFFER");
  Arrive("");
  features_.items.OnNext({item});
  // Neither a new profile nor the same item published again leads there a second time.
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(EventPumpTest, LeavesThePlayerOnTheScreenThatHeHasChosen) {
  Configure(R"({"frontend":{"isFocusStoreEnabled":true}})");
  FeatureItem(5);
  AddTab("shop");
  // The item and the shop are ready as in the test before, so the changed tab alone keeps the
  // player where he is.
  features_.active_tab.OnNext(3);
  Arrive("");
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(EventPumpTest, LeadsNobodyAwayWhoHasReadAnOffer) {
  Configure(R"({"frontend":{"isFocusStoreEnabled":true}})");
  FeatureItem(5);
  AddTab("shop");
  features_.upsell.OnNext(BattlepassUpsellReason::NewSeason);
  Arrive("");
  EXPECT_EQ(diary_.Take(), "offer NewSeason");
  // Takes the offer away, so the silence after the next profile comes from the one already read.
  features_.upsell.OnNext(BattlepassUpsellReason::None);
  Arrive("");
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(EventPumpTest, ShowsMessagesOneByOneAlsoThoseThatComeMeanwhile) {
  features_.messages.OnNext({{.delivery_id = "1"}, {.delivery_id = "2"}});
  Client().Step(15);
  EXPECT_EQ(diary_.Take(), "delivered 1");
  CloseDialog(&InAppMessageModel::on_close_button_clicked);
  // Pressing the button notes the dismissal, closing notes the display, and only then is the next
  // message delivered.
  EXPECT_EQ(diary_.Take(), "dismissed 1, displayed 1, delivered 2");
  // The new list no longer contains the message that is open. That one is still finished properly
  // before the third is shown.
  features_.messages.OnNext({{.delivery_id = "3"}});
  CloseDialog();
  // Closed without a button, so there is no dismissal for the second message.
  EXPECT_EQ(diary_.Take(), "displayed 2, delivered 3");
}

TEST_F(EventPumpTest, FollowsTheLinksOfMessages) {
  using enum InAppMessageContentButtonAction;
  struct Case {
    InAppMessageContentButtonAction action;
    // What the link does is set into the middle of the expected line, so text that is not empty
    // has to end with a comma and a space.
    const char *target, *target_id, *done;
  };
  // Screen names match whatever their case. An id in the shop's mapping leads to its place, an
  // unknown one is passed on as the thing to find, and none at all gives the shop's own offset. Of
  // the addresses only http and https ones are opened, in either case of letters.
  const Case cases[] = {
      {OpenScreen, "SHOP", "", "go MainShopControl to 7, "},
      {OpenScreen, "Shop", "GM", "go MainShopControl to 9, "},
      {OpenScreen, "shop", "unknown", "go MainShopControl to unknown, "},
      {OpenScreen, "Ranked", "", "go MainBattleControl, mode Ranked, "},
      {OpenScreen, "profile", "", "profile of me, "},
      {OpenScreen, "Customisation", "", "customise, "},
      {OpenScreen, "Clan", "", ""},        // not in the menu
      {OpenScreen, "Collection", "", ""},  // locked
      {OpenScreen, "Moon", "", ""},
      {OpenLink, "https://tamsic.example/news", "", "open https://tamsic.example/news, "},
      {OpenLink, "HTTP://tamsic.example", "", "open HTTP://tamsic.example, "},
      {OpenLink, "file:///etc/passwd", "", ""},
      {OpenLink, "mailto:all@tamsic.example", "", ""},
      {OpenLink, "", "", ""},
      {None, "shop", "", ""},
  };
  AddTab("shop");
  AddTab("battle");
  // Present but not open, so the link to it must do nothing, just as for a screen that has no tab.
  AddTab("collection", false);
  state_->repository.SetPlayerID("me");
  for (const auto& [action, target, target_id, done] : cases) {
    InAppMessage message = {.delivery_id = "1", .content = InAppMessageContent()};
    message.content->button = {.action = action, .target = target, .target_id = target_id};
    features_.messages.OnNext({message});
    Client().Step(15);
    // The message is closed and reported in the same way whether or not its link led anywhere.
    CloseDialog(&InAppMessageModel::on_ok_button_clicked);
    EXPECT_EQ(diary_.Take(), Format("delivered 1, {0}dismissed 1, displayed 1", done)) << target;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
