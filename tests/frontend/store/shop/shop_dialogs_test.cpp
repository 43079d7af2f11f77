/*
 * Runs the shop's dialogs (item preview, pack contents, drop chances) on the real dialog service,
 * with doubles for cards, errors and customisations. A test fills a model, opens the dialog by its
 * scene name and reads what the stage shows. Models are plain data that is changed in place, so a
 * change appears only when the model is set on the view again. Purchases run through a subject
 * that the test completes or fails by hand.
 */
#include "assets/install.h"
#include "engine/controls/scroll_view.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/cards/install.h"
#include "frontend/plates/install.h"
#include "frontend/rewards/install.h"
#include "frontend/social/cosmetics/install.h"
#include "frontend/store/install.h"
#include "frontend/store/shop/drop_odds_views.h"
#include "frontend/store/shop/shop_models.h"
#include "game/state/i_network_time_service.h"
#include "support/error_desk.h"
#include "support/fake_card_viewer.h"
#include "support/fake_collection.h"
#include "support/fake_customisations.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/controls/progress_bar.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"
#include "ui/lists/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Card = StoreItemPreviewModel::StorePreviewGuaranteedItem;

// One object stands in for four services, since these tests need them only to be present.
struct DialogServices final : IAudioService, INetworkTimeService, FakeCardViewer, FakeCollection {
  void TriggerEvent(int) override {}
  Instant Date() const override { return {}; }
  bool IsServerTime() const override { return false; }
  void Refresh() override {}
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>&, bool) override { return nullptr; }
};

// The dialogs on the real dialog service.
class ShopDialogsTest : public StageTest {
 protected:
  ShopDialogsTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      for (const auto install : {InstallAssets, InstallCards, InstallControls, InstallLayouts, InstallLists,
                                 InstallRewards, InstallCosmetics, InstallPlates, InstallStore}) {
        game.ComponentsOf(install);
      }
      BindPool<ShopPoolCardViewModel::Pool>(game, "shop/poolCard");
      game.Instance(&services_).As<IAudioService, ICardViewerService, ICollectionService, INetworkTimeService>();
      game.Instance(&errors_).As<IErrorService>();
      game.Instance<ICustomisationService*>(&customisations_);
    };
    Load("<dialogHost/>");
    Client().Step();
    Get<IDialogService>().Init({});
    model_->title = "Siege Chest";
    // The subject is looked up at each press, so a test can put a new one into purchase_ between
    // two purchases, and purchases_ counts how often a press got through.
    model_->on_item_purchase_clicked = [this]() -> Observable<Unit> {
      ++purchases_;
      return *purchase_;
    };
  }

  // The second that passes here gives the dialog time to open before the test looks at it.
  template <class Model>
  void Open(const char* name, const Shared<Model>& model) {
    Get<IDialogService>().ShowDialog({.content_scene_name = name, .focus = ShowsModel(model)});
    Client().StepFor(1s);
  }
  void Open() { Open("ShopItemPreview", model_); }
  // Sets the same model object once more and draws a frame, which is how the dialog learns of
  // fields altered since it was opened.
  void Redraw() {
    Object("ShopItemPreview").FindBelow<IViewModel<StoreItemPreviewModel>>()->SetModel(model_);
    Client().Step();
  }
  // Asking costs a second of the client's time, so that a dialog about to close has done so. Tests
  // with an end date have to count that second.
  bool IsOpen() {
    Client().StepFor(1s);
    return Client().IsShown("purchaseButton");
  }

  DialogServices services_;
  ErrorDesk errors_;
  FakeCustomisations customisations_;
  const Shared<StoreItemPreviewModel> model_ = std::make_shared<StoreItemPreviewModel>();
  // It is optional only so that it can be replaced: a subject that has ended with an error
  // delivers nothing more.
  std::optional<Subject<Unit>> purchase_{std::in_place};
  int purchases_ = 0;
};

TEST_F(ShopDialogsTest, ShowsACardOrAPackWithWhatIsSpecialAboutIt) {
  Open();
  const OrderedMap<std::string, Range> gems = {{"GM", {5, 10}}};
  // A single card is shown when the one guaranteed entry makes up the whole award, as with 2
  // copies of "A" among 2 items. With 2 among 10 it is a pack with a guaranteed item, and a
  // currency range takes the place of that item. Two different cards are a pack even if the item
  // count is 1.
  const struct {
    OrderedMap<std::string, Card> cards;
    int items;
    OrderedMap<std::string, Range> ranges;
    const char* parts;
  } cases[] = {
      {{}, 10, {}, "packImage"},
      {{}, 10, gems, "packImage gemsRange"},
      {{}, 10, {{"CN", {100, 200}}, {"GM", {5, 10}}}, "packImage coinsRange gemsRange"},
      {{{"A", {.amount = 2}}}, 10, {}, "packImage guaranteedItem"},
      {{{"A", {.amount = 2}}}, 10, gems, "packImage gemsRange"},
      {{{"A", {.amount = 2}}}, 2, gems, "singleCard"},
      {{{"A", {.amount = 1}}, {"B", {.amount = 1}}}, 1, {}, "packImage guaranteedItem"},
  };
  for (const auto& [cards, items, ranges, parts] : cases) {
    model_->guaranteed_items = cards;
    model_->award_item_count = items;
    model_->currency_ranges = ranges;
    Redraw();
    std::string shown;
    // The parts are asked for in this fixed order, so the expected strings must name them in the
    // same order.
    for (const char* const part : {"packImage", "guaranteedItem", "coinsRange", "gemsRange", "singleCard"}) {
      if (Client().IsShown(part)) shown += (shown.empty() ? "" : " ") + std::string(part);
    }
    EXPECT_EQ(shown, parts);
  }
}

TEST_F(ShopDialogsTest, SaysHowMuchIsInAPurse) {
  // An exact amount has no range, so the text is one number, and only the currency that is awarded
  // gets a line.
  model_->currency_awarded = {{"CN", 2200}};
  Open();
  EXPECT_EQ(Client().TextOf("coinsRange/rangeText"), "2,200");
  EXPECT_FALSE(Client().IsShown("gemsRange"));
  EXPECT_FALSE(Client().IsShown("storeContentStrip"));
  model_->content_strip.items = {{.reward_type = RewardType::Currency, .asset_id = "CN", .amount = 2200}};
  Redraw();
  EXPECT_TRUE(Client().IsShown("storeContentStrip"));
  EXPECT_FALSE(Client().IsShown("coinsRange")) << "The strip has said so.";
}

TEST_F(ShopDialogsTest, TellsHowFarACardIsFromItsNextLevel) {
  model_->guaranteed_items = {{"A", {.amount = 4}}};
  model_->award_item_count = 4;
  Open();
  EXPECT_EQ(Client().TextOf("singleCard/copies"), "x4");
  // Each row is owned, needed, text and bar. A need of -1 means there is no further level. A need
  // of 0 leaves the bar empty instead of dividing by zero, 3 of 6 fills half of it, and 7 of 5
  // stops at 1 while the text still says 7/5.
  const std::tuple<int, int, const char*, float> cases[] = {
      {7, -1, "MAX", 0}, {3, 0, "3/0", 0}, {3, 6, "3/6", 0.5f}, {7, 5, "7/5", 1}};
  for (const auto& [owned, needed, text, progress] : cases) {
    model_->num_character_owned = owned;
    model_->next_character_upgrade_amount = needed;
    Redraw();
    EXPECT_EQ(Client().TextOf("progressText"), text);
    EXPECT_FLOAT_EQ(The<ProgressBar>("upgradeBarPanel").Progress(), progress);
  }
  // Without a single copy there is no level to climb from, so the whole panel goes.
  model_->num_character_owned = 0;
  Redraw();
  EXPECT_FALSE(Client().IsShown("upgradeBarPanel"));
}

TEST_F(ShopDialogsTest, SellsOnceHoweverOftenItIsPressedOrDrawn) {
  Open();
  Client().Click("purchaseButton");
  // A redraw while the purchase is pending must not make the button usable again, or the second
  // click would buy twice.
  Redraw();
  EXPECT_FALSE(Client().IsUsable("purchaseButton"));
  Client().Click("purchaseButton");
  purchase_->OnNext({});
  purchase_->OnCompleted();
  // Three frames are enough for the answer to arrive but not for the dialog to finish closing,
  // which is the moment when another press would be possible.
  Client().Step(3);
  EXPECT_FALSE(Client().IsUsable("purchaseButton")) << "while the dialog closes";
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(purchases_, 1);
  Open();
  EXPECT_TRUE(Client().IsUsable("purchaseButton"));
}

TEST_F(ShopDialogsTest, LetsThePlayerTryAgainOnlyAfterAFailure) {
  Open();
  Client().Click("purchaseButton");
  purchase_->OnError(std::make_exception_ptr(std::runtime_error("The answer was lost.")));
  // The new subject has to be in place before the second click, which would otherwise subscribe to
  // the failed one and fail at once.
  purchase_.emplace();
  EXPECT_TRUE(IsOpen());
  EXPECT_EQ(errors_.reports.size(), 1u);
  Client().Click("purchaseButton");
  // Completion without a value counts as success too: what closes the dialog is the end of the
  // stream, not an item in it.
  purchase_->OnCompleted();
  EXPECT_FALSE(IsOpen()) << "it has ended, if only without a word";
  EXPECT_EQ(purchases_, 2);
}

TEST_F(ShopDialogsTest, APurchaseClosesNoOtherDialogThanItsOwn) {
  Open();
  Client().Click("purchaseButton");
  // The dialog goes away while its purchase is still pending. The one opened next is another
  // dialog, so the late completion frees its button but must leave it open.
  Get<IDialogService>().HideAllDialogs(DialogResult::Abort);
  Client().StepFor(1s);
  Open();
  EXPECT_FALSE(Client().IsUsable("purchaseButton")) << "one at a time";
  purchase_->OnCompleted();
  EXPECT_TRUE(IsOpen());
  EXPECT_TRUE(Client().IsUsable("purchaseButton"));
}

TEST_F(ShopDialogsTest, ClosesWhenTheOfferEnds) {
  model_->end_date = Get<const Clock>().Now() + 10s;
  Open();
  EXPECT_TRUE(IsOpen());
  // Open and the first IsOpen have used a second each, so nine more make 11 s, past the end date
  // at 10 s.
  Client().StepFor(9s);
  EXPECT_FALSE(IsOpen());
  // The end date now lies in the past. Only an offer that ends while the dialog is open closes it,
  // so this one stays.
  Open();
  EXPECT_TRUE(IsOpen()) << "one that has ended before says so";

  model_->end_date = Get<const Clock>().Now() + 10s;
  Redraw();
  // The second dialog lies on top while the offer runs out: one second for opening and ten more
  // make 11 s. Once it is closed, the preview beneath must be gone as well.
  Open("ShopDropChance", std::make_shared<ShopItemDropRatesModel>());
  Client().StepFor(10s);
  Client().Click("Close");
  EXPECT_FALSE(IsOpen()) << "although something covered it";
}

// A quantity of 0 makes a card that the player does not own yet, which the pack's list marks with
// the new banner.
Shared<CharacterModel> CardOf(const char* id, Rarity rarity, int quantity) {
  const auto card = std::make_shared<CharacterModel>();
  card->id = id;
  card->rarity = rarity;
  card->quantity = quantity;
  return card;
}

TEST_F(ShopDialogsTest, ListsTheCardsOfAPackByTheirRarities) {
  const auto pack = std::make_shared<ShopGachaPoolContentsModel>();
  pack->title = "Siege Chest";
  // "nobody" has no model among character_models, so it gets no cell. That leaves one legendary
  // and two common cards.
  pack->character_ids = {"wolf", "nobody", "queen", "bear"};
  pack->character_models = {CardOf("queen", Rarity::Legendary, 0), CardOf("bear", Rarity::Common, 1),
                            CardOf("wolf", Rarity::Common, 2)};
  // The third number is the epic chance, as the text below shows. The legendary chance is 0, so
  // its text is hidden although a legendary card is listed.
  pack->rarity_odds = DropOdds::Create(99.5, 0, 0.5, 0);
  Open("ShopGachaPoolContents", pack);
  const auto cards_in = [&](const char* group) {
    std::vector<bool> are_new;
    for (const SceneObject* const card : Object(group).Children()) {
      // Inactive children are passed over, so only cells that are on show count towards the list.
      if (card->IsActive()) are_new.push_back(card->Find("newBanner")->IsActive());
    }
    return are_new;
  };
  EXPECT_THAT(cards_in("legendaryItemLayout"), ElementsAre(true));
  EXPECT_THAT(cards_in("commonItemLayout"), ElementsAre(false, false));
  EXPECT_FALSE(Client().IsShown("legendaryOddsText"));
  EXPECT_EQ(Client().TextOf("epicOddsText"), "Epic cards: 0.5%");
  EXPECT_FALSE(Client().IsShown("descriptionText"));

  // With a shorter list in the open dialog, the surplus common cell must disappear and the
  // legendary group, now empty, must be hidden with its heading.
  pack->character_ids = {"bear"};
  Object("ShopGachaPoolContents").FindBelow<IViewModel<ShopGachaPoolContentsModel>>()->SetModel(pack);
  Client().Step(2);
  EXPECT_THAT(cards_in("commonItemLayout"), ElementsAre(false));
  EXPECT_FALSE(Client().IsShown("legendaryItemLayout"));
}

TEST_F(ShopDialogsTest, KeepsThePlaceAmongTheCardsOfAPack) {
  const auto pack = std::make_shared<ShopGachaPoolContentsModel>();
  // Eighty cards make the list longer than its window, so that the wheel has something to move.
  for (int i = 0; i < 80; ++i) {
    pack->character_ids.push_back(ToText(i));
    pack->character_models.push_back(CardOf(pack->character_ids.back().c_str(), Rarity::Common, 1));
  }
  Open("ShopGachaPoolContents", pack);
  const auto scrolled = [this] { return The<ScrollView>("cards").ContentPosition().y; };
  const float top = scrolled();
  Client().TurnWheel("cards", -10);
  Client().StepFor(1s);
  const float place = scrolled();
  EXPECT_GT(place, top);
  // Setting the model on the open dialog keeps the scroll position, while closing and opening it
  // with the very same model starts at the top. So the reset belongs to the opening and not to a
  // change of model.
  Object("ShopGachaPoolContents").FindBelow<IViewModel<ShopGachaPoolContentsModel>>()->SetModel(pack);
  Client().Step(2);
  EXPECT_EQ(scrolled(), place) << "as after a look at one of them";
  Client().Click("Close");
  Client().StepFor(1s);
  Open("ShopGachaPoolContents", pack);
  EXPECT_EQ(scrolled(), top);
}

TEST_F(ShopDialogsTest, LeavesOutWhatHasNoChance) {
  const auto rates = std::make_shared<ShopItemDropRatesModel>();
  // Rare is listed with a chance of 0 and Legendary is not listed at all; both lead to a hidden
  // row.
  rates->rarity_odds = {{Rarity::Common, 90}, {Rarity::Epic, 10}, {Rarity::Rare, 0}};
  Open("ShopDropChance", rates);
  EXPECT_EQ(Client().TextOf("common/odds"), "90%");
  EXPECT_EQ(Client().TextOf("epic/odds"), "10%");
  EXPECT_FALSE(Client().IsShown("rare/odds"));
  EXPECT_FALSE(Client().IsShown("legendary/odds"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
