/*
 * Tests the layer of configuration that the tutorial lays over the game, and the service that
 * keeps track of its stages. GenerateConfigForFTUEStages, which makes the layer from completed
 * stages, a rank and the unlock ranks, is tested by itself first. The service gathers stages from
 * profiles, decks, dialogs and direct calls, tells the backend of new ones and emits the layer
 * through Configuration(). The unlock ranks come with the card data, so a test must call
 * DeliverCards before it can expect a layer. The last test works the developers' switch that takes
 * the layer away.
 */
#include "engine/devgui/dev_gui.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "engine/text/split.h"
#include "foundation/config/json_pointer.h"
#include "frontend/contracts/i_deck_service.h"
#include "frontend/tutorial/ftue_service_v2.h"
#include "platform/i_platform_login_service.h"
#include "support/fake_decks.h"
#include "support/fake_dialogs.h"
#include "support/fake_platform_login.h"
#include "support/game_state_test.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The ranks all differ, so that a test at one rank can tell one unlocking from another. Rank 4 is
// left free for the campaign preview, which is due one rank before the campaigns at 5.
const CardDataConstants consts = {.shop_unlock_rank = 2,
                                  .game_speed_modifier_unlock_rank = 3,
                                  .campaigns_unlock_rank = 5,
                                  .seasons_unlock_rank = 7,
                                  .clan_settings = {.unlock_rank = 6}};

// The layer is compared as a whole, so a member too many fails as much as one missing. The
// expected text is parsed and written again to make its layout irrelevant.
TEST(FtueOverlay, ANewPlayerIsLedIntoABattleAndKeptFromAllElse) {
  EXPECT_EQ(ToText(GenerateConfigForFTUEStages({}, 0, consts)), ToText(Json::Parse(R"({
    "battle": {
      "enabledAttackTypes": ["melee", "ranged"],
      "tutorialPopups": ["deploy", "attackTypes", "attackTotal", "attackDummy", "attackBoost", "warlordRulesTrigger"]},
    "initialGameState": "battle",
    "ftue": true,
    "liveEvents": {"seasons": {"isEnabled": false}, "tamsicRanked": {"isEnabled": false}},
    "profiles": {"profileViewUnlocked": false},
    "frontend": {
      "forceNameEntry": false, "disableDeckItemRemoval": true, "seenFirstWildcard": false,
      "openedWildcardCollection": false, "autoAccountLogin": false, "accountLoginPrompt": false,
      "allowNotifications": false, "askAllowNotifications": false,
      "screens": [{"id": "MainShopControl", "enabled": true, "notInteractable": true},
                  {"id": "MainCardsCollectionControl", "enabled": true, "notInteractable": true},
                  {"id": "MainBattleControl", "enabled": true, "notInteractable": false},
                  {"id": "LiveEventScreen", "enabled": true, "notInteractable": true},
                  {"id": "MainGuildControl", "enabled": true, "notInteractable": true}],
      "buttons": {"surrender": {"disabled": true}, "objectives": {"disabled": true}, "editdeck": {"disabled": true},
                  "deckfilter": {"disabled": true}, "newsfeed": {"disabled": true}, "freepack": {"disabled": true},
                  "killpack": {"disabled": true}, "gameSpeedModifier": {"disabled": true},
                  "deploy": {"highlighted": true}}}})")));
}

// An empty value means that the path is not in the layer; an empty JSON string would read as a
// pair of quotes instead. Screens are addressed by their place in the list above: 0 is the shop, 1
// the card collection. With End, the campaign preview is there at rank 4 but not at 3 or 5, and at
// 5 the first campaign popup takes its place.
TEST(FtueOverlay, EachStageOpensWhatComesNext) {
  const struct {
    const char* stages;
    int rank;
    const char *path, *value;
  } cases[] = {
      {"FirstBattleWar", 0, "/initialGameState", ""},
      {"FirstBattleWar", 0, "/battle/tutorialPopups/0", R"("attackDirections")"},
      {"FirstBattleWar", 0, "/frontend/buttons/war", R"({"disabled":true})"},
      {"FirstBattleWar", 0, "/frontend/gachaHighlight", "true"},
      {"FirstBattleWar FirstChestOpen", 0, "/frontend/buttons/war", R"({"highlighted":true})"},
      {"FirstBattleWar SecondBattleWar ThirdBattleWar WarlordRulesTriggerPopup", 0, "/battle/tutorialPopups", "[]"},
      {"SecondBattleWar", 0, "/frontend/forceNameEntry", "true"},
      {"SecondChestOpen", 0, "/frontend/buttons/objectives", R"({"highlighted":true})"},
      {"FirstObjectiveClaimed", 0, "/battle/enabledAttackTypes", ""},
      {"FirstObjectiveClaimed", 0, "/frontend/buttons/deploy", R"({"disabled":true})"},
      {"FirstObjectiveClaimed", 0, "/frontend/buttons/editdeck", R"({"highlighted":true})"},
      {"ThirdBattleWar End", 0, "/frontend/buttons/war/disabled", "true"},
      {"ThirdBattleWar End SecondObjectiveClaimed", 0, "/frontend/buttons/war", ""},
      {"UpgradePopup", 0, "/frontend/screens/0/notInteractable", "true"},
      {"UpgradePopup", 0, "/frontend/screens/1/notInteractable", "false"},
      {"UpgradePopup", 0, "/frontend/defaultScreen", R"("MainCardsCollectionControl")"},
      {"UpgradePopup ThirdObjectiveClaimed", 0, "/frontend/defaultScreen", R"("MainShopControl")"},
      {"UpgradePopup ThirdObjectiveClaimed", 0, "/frontend/highlightCollectionUpgradeable", "true"},
      {"UpgradePopup ShopUnlocked", 0, "/frontend/screens", ""},
      {"End", 3, "/frontend/campaignPreviewPopup", ""},
      {"End", 4, "/frontend/campaignPreviewPopup", "true"},
      {"End", 5, "/frontend/campaignPreviewPopup", ""},
      {"End", 5, "/frontend/firstCampaignPopup", "true"},
      {"End", 5, "/liveEvents", ""},
      {"End", 5, "/frontend/clansWelcomeScreen", ""},
      {"End", 6, "/frontend/clansWelcomeScreen", "true"},
      {"", 7, "/frontend/firstSeasonPopup", "true"},
  };
  for (const auto& [names, rank, path, value] : cases) {
    FtueStages stages;
    for (const std::string_view name : Split(names, ' ')) stages.emplace(name);
    const Json overlay = GenerateConfigForFTUEStages(stages, rank, consts);
    const Json* const node = JSONPointer::Get(overlay, path);
    EXPECT_EQ(node ? ToText(*node) : "", value) << names << ' ' << rank << ' ' << path;
  }
}

TEST(FtueOverlay, EachButtonThatItSwitchesIsSomewhereInTheContent) {
  std::string content;
  for (const auto& file : ListFiles(Folders::Find().packaged, "*.xml")) content += *ReadFile(file);
  for (const FtueStages& stages : {FtueStages(), {"FirstBattleWar"}, {"UpgradePopup"}}) {
    // Has to be a named object: the loop below walks through pointers into it, which would dangle
    // if it were a temporary.
    const Json overlay = GenerateConfigForFTUEStages(stages, 0, consts);
    for (const auto& [button, state] : *JSONPointer::Get(overlay, "/frontend/buttons")->AsObject()) {
      EXPECT_THAT(content, testing::HasSubstr(Format(R"(configPath="{0}")", button)));
    }
  }
}

struct Surroundings final : FakeDecks, FakePlatformLogin {
  Observable<Shared<DecksModel>> GetDeckObservable(const std::string&) override { return decks; }

  BehaviourSubject<Shared<DecksModel>> decks{nullptr};
  FakeDialogs dialogs;
};

struct Tutorial : GameState {
  Tutorial() {
    Bind<IDeckService>(surroundings);
    Bind<IDialogService>(surroundings.dialogs);
    Bind<IPlatformLoginService>(surroundings);
    services.Inject(service);
  }

  void Show(const std::string& members = {}) {
    repository.QueuePlayerProfile(ProfileWith(members));
    repository.SetPlayerProfile(ProfileWith(members));
  }
  void DeliverCards() { repository.SetCardData(std::make_shared<CardData>(CardData{consts})); }

  // The stages that the backend was told of since the last call.
  std::vector<std::string> TakeCompleted() {
    // The mark called taken moves past what has been read, so a second call yields only newer
    // stages. It relies on each of those requests being a report of a stage, since the result of
    // Find is used unchecked.
    std::vector<std::string> stages;
    for (; taken < http.sent.size(); ++taken) {
      stages.push_back(*Json::Parse(http.sent[taken].request.body).Find("stage")->AsText());
    }
    return stages;
  }

  Surroundings surroundings;
  FtueServiceV2 service;
};

// The order of the bases counts: LoopTest is built before Tutorial and destroyed after it, so the
// game's state lives wholly within its lifetime.
class FtueTest : public LoopTest, protected Tutorial {};

TEST_F(FtueTest, WhatAProfileShowsToHaveHappenedIsCompletedOnceAndInOrder) {
  DeliverCards();
  // Each profile stands alone and may leave out what earlier ones have shown, so the service must
  // remember by itself what it has reported. Four victories complete three stages, and the fifth
  // adds only its own. The third chest yields nothing because the profile already lists its stage.
  // XP of 5, 13 and 14 complete the objectives one by one, a second copy of a card completes the
  // upgrade popup, and a copy spent ends the tutorial.
  const std::pair<const char*, std::vector<std::string>> steps[] = {
      {"", {}},
      {R"("valueTrackers":{"battlesWon":4})", {"FirstBattleWar", "SecondBattleWar", "ThirdBattleWar"}},
      {R"("valueTrackers":{"battlesWon":5,"chestsOpened":2})", {"FifthBattleWar", "FirstChestOpen", "SecondChestOpen"}},
      {R"("valueTrackers":{"chestsOpened":3},"ftueStagesComplete":["ThirdChestOpen"])", {}},
      {R"("wallet":{"XP":5})", {"FirstObjectiveClaimed"}},
      {R"("wallet":{"XP":13})", {"SecondObjectiveClaimed"}},
      {R"("wallet":{"XP":14},"cards":{"a":{"quantity":1}})", {"ThirdObjectiveClaimed"}},
      {R"("cards":{"a":{"quantity":2}})", {"ShowUpgradePopup", "UpgradePopup"}},
      {R"("cards":{"a":{"numSpent":1}})", {"End"}},
      {R"("displayName":"","rank":1)", {"SetName"}},
      {R"("rank":2)", {"ShopUnlocked"}},
      {R"("rank":3)", {"GameSpeedModifierUnlocked"}},
  };
  for (const auto& [profile, completed] : steps) {
    Show(profile);
    EXPECT_EQ(TakeCompleted(), completed) << profile;
  }
  // End is reached in the middle of the steps; the profiles after it must not publish it again.
  EXPECT_THAT(publisher.calls, ElementsAre("tutorial completed"));
}

TEST_F(FtueTest, TheDeckAndTheDialogsCompleteTheirStages) {
  Show();
  // The null entry ahead of the deck must be stepped over. Three bodyguards leave EditDeck open,
  // four complete it.
  const auto deck_of = [](std::size_t bodyguards) {
    const auto deck = std::make_shared<DeckModel>(DeckModel{std::vector<std::string>(bodyguards)});
    return std::make_shared<DecksModel>(DecksModel{{nullptr, deck}});
  };
  surroundings.decks.OnNext(deck_of(3));
  surroundings.dialogs.visible.OnNext("CardViewer");
  EXPECT_THAT(TakeCompleted(), IsEmpty());
  surroundings.decks.OnNext(deck_of(4));
  surroundings.dialogs.visible.OnNext("AllowNotificationsIos");
  surroundings.is_logged_in.OnNext(true);
  surroundings.dialogs.visible.OnNext("AccountLoginScreen");
  EXPECT_THAT(TakeCompleted(), ElementsAre("EditDeck", "AskAllowNotifications", "AccountLogin"));
}

TEST_F(FtueTest, BeforeTheCardsHaveArrivedThereIsNoLayerAndNoRankUnlocksAnything) {
  const Recording layer(service.Configuration());
  // End is in the first profile already, so it is old news: neither reported nor published, even
  // when the cards arrive.
  Show(R"("ftueStagesComplete":["End"])");
  EXPECT_EQ(layer.values.back(), nullptr);
  DeliverCards();
  EXPECT_NE(layer.values.back(), nullptr);
  EXPECT_THAT(TakeCompleted(), IsEmpty());
  EXPECT_THAT(publisher.calls, IsEmpty()) << "the tutorial was over at the start";
}

TEST_F(FtueTest, AStageCountsAtOnceAndForTheRunThoughTheBackendRefusesIt) {
  const Recording layer(service.Configuration());
  DeliverCards();
  Show();
  service.CompleteFtueStage("FirstBattleWar", true);
  // The backend has not answered yet, but the first battle is no longer forced: initialGameState
  // is gone from the layer.
  EXPECT_FALSE(layer.values.back()->Find("initialGameState"));
  EXPECT_THAT(Last().request.body, testing::HasSubstr("true"));

  // Counted before the refusal, so that the refusal, a profile without the stage and the second
  // call are all shown to add no layer. The single stage in TakeCompleted shows that the refused
  // report is not sent again.
  const std::size_t layers_so_far = layer.values.size();
  Last().Refuse("busy");
  Show();
  service.CompleteFtueStage("FirstBattleWar", false);
  EXPECT_EQ(layer.values.size(), layers_so_far);
  EXPECT_THAT(TakeCompleted(), ElementsAre("FirstBattleWar"));
  EXPECT_THAT(errors.reports, IsEmpty());
}

struct Panel final : Component, IDevPanel {
  void OnGui(DevGui& gui) override { FtueServiceV2::ShowDebugUI(Object().GetContainer(), gui); }
};

using FtuePanelTest = StageTest;

TEST_F(FtuePanelTest, TheDevelopersSwitchTakesTheLayerAwayAndBringsItBack) {
  Show("");
  Tutorial tutorial;
  tutorial.DeliverCards();
  tutorial.Show();
  const Recording layer(tutorial.service.Configuration());
  // Declared after tutorial and so destroyed first, while the service it points to still exists.
  // The binding goes to the canvas because the panel uses the container of its own object.
  const Subscription bound = Object("canvas").GetContainer().Bind<IConfigProvider>(&tutorial.service);
  Object("canvas").AddComponent<Panel>();
  // The panel must have been drawn before Find can tell where the switch is.
  Client().Step(3);
  for (const bool is_there : {false, true}) {
    Client().ClickAt(Get<DevGui>().Find("Enabled")->Centre());
    Client().Step();
    EXPECT_EQ(layer.values.back() != nullptr, is_there);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
