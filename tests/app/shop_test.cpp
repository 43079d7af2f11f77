/*
 * Buys from the shop the way a player does and compares wallet, purchases and reveals with what
 * they should be. The fixture launches the client and notes the gems before a test begins, and
 * later amounts are measured against that. Purchases run from a tab through the preview and the
 * reveal back to the shop, also with faulty requests, hasty taps, expiring offers and too few
 * gems. The dialog stack tells where the player stands at any moment.
 */
#include <map>

#include <gmock/gmock.h>

#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr char pack_id[] = "PACK_AURELAN", pack_name[] = "Aurelan Pack";
constexpr int price = 60;

// From the tab of the shop to the wallet, as a player goes.
class ShopTest : public GameTest {
 protected:
  // Launching here and not in each test ensures that gems_ holds the amount from before the first
  // purchase.
  ShopTest() {
    LaunchIntoMenu();
    client_->SetWindowSize({270, 540});
    gems_ = Gems();
  }

  void Press(std::string_view control) {
    // A dialog that opens or closes takes all presses.
    client_->StepUntil([&] { return !client_->IsShown("dialogHost/inputBlocker"); }, 30s);
    client_->Click(control);
    client_->StepFor(1s);
  }
  void OpenTab(const char* tab) {
    Press("tabs/MainShopControl");
    client_->StepUntil([&] { return Shows(tab); });
    Press(tab);
  }

  // A currency missing from the wallet counts as none, just as a pack never bought counts as zero.
  int Gems() const { return Profile()->wallet.ValueOr(CurrencyIds::gems, 0); }
  int CountBought() const { return Profile()->items_bought.ValueOr(pack_id, 0); }

  std::vector<std::string> Dialogs() const { return client_->Get<IDialogService>().GetDialogStackSceneNames(); }
  bool IsOnTop(const char* dialog) const { return !Dialogs().empty() && Dialogs().back() == dialog; }
  bool IsRevealing() const { return IsOnTop(ContentSceneNames::gacha_content); }

  void SkipReveal() {
    client_->StepUntil([&] { return client_->IsShown("Gacha/skipButton"); });
    client_->StepFor(1s);  // it opens
    Press("skipButton");
    // If the skipped cards include something worth a summary, the screen stays and wants another
    // press; otherwise it has closed already.
    if (IsRevealing()) Press("Gacha/dismissButton");
  }

  // Does whatever leads a player to one more pack, and back to the shop.
  void GoOnUntilBought(int count) {
    // Each round looks at the screen and does one thing. The order matters: an error is dismissed
    // first, then a reveal is watched, and only an empty dialog stack with the right count is the
    // goal. The limit of sixty turns a dead end into a failure instead of an endless loop.
    for (int deed = 0; deed < 60; ++deed) {
      if (Shows("Continue")) {
        Press("Continue");
      } else if (IsRevealing()) {
        ++reveals_;
        SkipReveal();
      } else if (Dialogs().empty() && CountBought() == count) {
        return;
      } else if (client_->IsShown("purchaseButton") && client_->IsUsable("purchaseButton")) {
        // After a lost answer the pack may be bought while the preview is still open. The count
        // decides, so the player declines then instead of paying again.
        Press(CountBought() < count ? "purchaseButton" : "Not now");
      } else {
        client_->StepFor(1s);
      }
    }
    ADD_FAILURE() << "The player is stuck.";
  }

  int gems_ = 0, reveals_ = 0;
};

TEST_F(ShopTest, APurchaseLeadsFromTheTabToTheWallet) {
  OpenTab("Packs");
  Press(pack_name);
  EXPECT_THAT(Dialogs(), ElementsAre("ShopItemPreview"));
  EXPECT_EQ(client_->TextOf("dialogTitle"), pack_name);
  Press("purchaseButton");
  client_->StepUntil([&] { return IsRevealing(); });
  SkipReveal();
  EXPECT_THAT(Dialogs(), IsEmpty()) << "The preview has gone as well.";
  EXPECT_EQ(CountBought(), 1);
  EXPECT_EQ(Gems(), gems_ - price);
  client_->StepFor(2s);
  EXPECT_TRUE(Shows(ToText(gems_ - price)));
}

TEST_F(ShopTest, TheBackendLearnsWhatIsOfferedAndWhatWasLookedAt) {
  OpenTab("Packs");
  Press(pack_name);
  client_->StepFor(3s);
  // Kept by event id, so a later report with the same id replaces the earlier one.
  std::map<std::string, Json> reports;
  for (const auto& report : Server().ReportsTo("/players/v2/me/track")) {
    Json event = report.contents;
    reports[*event["eventId"].AsText()] = event["payload"];
  }
  const Json::List* const offers = reports["menu_tab"]["shop_products"].AsList();
  EXPECT_TRUE(offers && std::ranges::count(*offers, Json(pack_id)) == 1);
  EXPECT_EQ(reports["shop_preview"]["item_id"], Json(pack_id));
  EXPECT_EQ(reports["shop_preview"]["plasma_cost"], Json(price));
}

TEST_F(ShopTest, NoFaultOnTheWayCostsMoreOrKeepsThePlayerOut) {
  using enum Fault::Kind;
  for (const char* const failure : {"RequestException", "JsonError"}) client_->Tolerate(failure);
  OpenTab("Packs");
  int bought = 0;
  // Three requests with four faults each make twelve purchases. Each fault strikes once, and after
  // the third purchase, for example, the wallet must be short of 180 gems and three reveals must
  // have been seen.
  for (const char* const call : {"/buy", "/store/v3/?", "/players/v4/me/?"}) {
    for (const Fault::Kind kind : {Slow, Refused, CutOff, Nonsense}) {
      SCOPED_TRACE(Format("{0} {1}", call, static_cast<int>(kind)));
      Press(pack_name);
      const Subscription fault = SwitchOn({.kind = kind, .path = call, .times = 1});
      client_->Click("purchaseButton");
      GoOnUntilBought(++bought);
      EXPECT_EQ(Gems(), gems_ - price * bought);
      EXPECT_EQ(reveals_, bought);
    }
  }
}

TEST_F(ShopTest, ImpatienceNeitherPaysTwiceNorLosesAnything) {
  OpenTab("Packs");
  Press(pack_name);
  const Subscription fault = SwitchOn({.kind = Fault::Slow, .path = "/buy", .times = 1, .delay = 3s});
  // The place is noted while the button is there, because the second tap has to land on the same
  // spot whatever has happened to the button.
  const Vec2 button = client_->PlaceOf("purchaseButton");
  client_->ClickAt(button);
  client_->ClickAt(button);
  client_->Back();
  client_->StepUntil([&] { return IsRevealing(); });
  client_->StepFor(1s);
  GoOnUntilBought(1);
  // Time for a second purchase to show itself, if one had been sent.
  client_->StepFor(5s);
  EXPECT_EQ(CountBought(), 1);
  EXPECT_EQ(Gems(), gems_ - price);
}

TEST_F(ShopTest, TheTapsThatOpenAnOfferDoNotPayForIt) {
  OpenTab("Featured");
  Press("Queen of the Last Fire");
  // The preview is opened once only to learn where its button lies. The taps then go to that spot
  // in the closed shop, where the first ones open the offer and the later ones hit the button.
  const Vec2 button = client_->PlaceOf("purchaseButton");
  Press("Not now");
  const Amounts wallet = Profile()->wallet;
  for (int tap = 0; tap < 4; ++tap) {
    client_->ClickAt(button);
    client_->StepFor(450ms);
  }
  client_->StepFor(1s);
  EXPECT_THAT(Dialogs(), ElementsAre("ShopItemPreview"));
  EXPECT_EQ(Profile()->wallet, wallet);
  client_->ClickAt(button);
  client_->StepUntil([&] { return IsRevealing(); });
}

TEST_F(ShopTest, AnOfferThatEndsTakesItsPreviewAlong) {
  OpenTab("Featured");
  client_->Drag("shopWindow", {0, 100});
  client_->StepFor(3s);
  Press("Smuggler's Crate");
  // Steps of a second each: after seven minutes the preview still stands, and one minute later the
  // offer has ended and the preview has closed by itself.
  client_->Step(7 * 60, 1s);
  EXPECT_THAT(Dialogs(), ElementsAre("ShopItemPreview"));
  client_->Step(60, 1s);
  client_->StepFor(1s);
  EXPECT_THAT(Dialogs(), IsEmpty());
}

TEST_F(ShopTest, WhoeverIsShortOfGemsFindsThemOnTheWay) {
  client_->Tolerate("insufficient_currency");
  OpenTab("Packs");
  Press(pack_name);
  // This first purchase and the first wagon use up gems, so that the second wagon can no longer be
  // paid for.
  GoOnUntilBought(1);
  Press("Treasury");
  for (const bool is_rich : {true, false}) {
    Press("Wagon of Coins");
    client_->Click("purchaseButton");
    client_->StepUntil([&] { return IsOnTop(is_rich ? "Gacha" : "NotEnoughCurrency"); });
    client_->StepFor(1s);
    if (is_rich) SkipReveal();
  }
  EXPECT_TRUE(Shows("Casket of Gems"));
  Press("Casket of Gems");
  client_->Click("purchaseButton");
  client_->StepUntil([&] { return IsRevealing(); });
  SkipReveal();
  client_->StepFor(1s);
  // With the gems bought, the player is back at the wagon he wanted, and the same button now pays
  // for it.
  EXPECT_THAT(Dialogs(), ElementsAre("ShopItemPreviewMini"));
  EXPECT_EQ(client_->TextOf("dialogTitle"), "Wagon of Coins");
  client_->Click("purchaseButton");
  client_->StepUntil([&] { return IsRevealing(); });
}

}  // namespace
}  // namespace OrvikGames::Tamsic
