/*
 * Follows packs through their slots: won, started, skipped for gems and opened, with faults and
 * sudden ends on the way. Most checks take the gems and cards before and compare them after, so
 * that a pack paid twice or lost would show. The last test leaves the server aside and feeds
 * models to the views, to compare how each state looks.
 */
#include "engine/loop/clock.h"
#include "frontend/store/packs/gacha_models.h"

#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

TEST_F(PacksWalkTest, AWonPackIsStartedSkippedAndOpened) {
  Enter(LocalPlayers::clanless);
  EXPECT_FALSE(client_->IsUsable("slot2"));
  WinBattle();
  Await([&] { return !PackIn(2).empty(); });
  // Fills the next slot too, so that the test can see how a second pack fares while the first is
  // opening.
  Server().Take(Shortcut::GivePacks);
  Await([&] { return !PackIn(3).empty(); });
  // Counted only after both packs have arrived, so that the differences below come from opening
  // alone.
  const int gems = Gems(), cards = Cards();

  client_->Click("slot2");
  Await([&] { return client_->IsShown("slot2/priceLabel"); });
  client_->StepFor(1s);
  // While one pack is opening, the other stays locked; skipping the wait below frees it.
  EXPECT_TRUE(client_->IsShown("slot3/lock"));
  const int first_price = PriceOn("slot2/priceLabel");
  Wait(30s);
  // The price falls with the time left, which is why it is read again before paying.
  EXPECT_LT(PriceOn("slot2/priceLabel"), first_price);

  client_->Click("slot2");
  client_->StepFor(1s);
  const int price = PriceOn("priceButton");
  EXPECT_EQ(price, PriceOn("slot2/priceLabel"));
  client_->Click("priceButton");
  Await([&] { return !client_->IsShown("SkipPackTimer"); });
  client_->StepFor(1s);
  EXPECT_EQ(Gems(), gems - price);
  EXPECT_FALSE(client_->IsShown("slot3/lock"));

  // It comes out from under the finger, and whoever presses on has the cards at once.
  const Vec2 finger = client_->PlaceOf("slot2");
  client_->Click("slot2");
  Await([&] { return client_->IsShown("packOpening/packImage"); });
  EXPECT_LT((client_->PlaceOf("packOpening/packImage") - finger).Length(), 100);
  // Going back during the animation only cuts it short: the cards lie there a tenth of a second
  // later.
  client_->Back();
  client_->StepFor(100ms);
  EXPECT_FALSE(client_->IsShown("packOpening/packImage"));
  EXPECT_TRUE(client_->IsShown("card1/cardBack"));
  SeeAllCards();
  EXPECT_EQ(PackIn(2), "");
  EXPECT_FALSE(client_->IsUsable("slot2"));
  EXPECT_GT(Cards(), cards);
}

TEST_F(PacksWalkTest, WhateverTheNetworkDoesAPackIsPaidOnceAndOpened) {
  Enter(LocalPlayers::past_tutorial);
  Server().Take(Shortcut::EndWaits);
  for (const Fault::Kind kind : {Fault::LateAnswer, Fault::Refused, Fault::CutOff, Fault::Nonsense}) {
    SCOPED_TRACE(static_cast<int>(kind));
    Server().Take(Shortcut::GivePacks);
    Await([&] { return !PackIn(3).empty(); });
    client_->StepFor(1s);
    const int gems = Gems(), cards = Cards();
    Subscriptions faults;
    for (const char* const path : {"/unlock", "/skip", "/open"}) {
      // Each of the three requests goes wrong once. The presses below repeat until their goal is
      // reached, and so get past it.
      faults.Add(SwitchOn({.kind = kind, .path = path, .times = 1}));
    }
    Press("slot3", [&] { return client_->IsShown("slot3/priceLabel"); });
    const int price = PriceOn("slot3/priceLabel");
    Press("slot3", [&] { return client_->IsShown("SkipPackTimer"); });
    Press("priceButton", [&] { return !client_->IsShown("SkipPackTimer"); });
    Press("slot3", [&] { return PackIn(3).empty(); });
    SeeAllCards();
    // Time passes between reading the price and paying, so less may be taken, but not more. If 3
    // was read, 1 to 3 gems may go; 0 would mean that nothing was paid.
    EXPECT_LE(gems - Gems(), price);
    EXPECT_GT(gems - Gems(), 0);
    EXPECT_GT(Cards(), cards);
    client_->TakeErrors();
  }
}

TEST_F(PacksWalkTest, TheClientMayEndAtAnyStep) {
  Enter(LocalPlayers::clanless);
  const int gems = Gems(), cards = Cards();
  int launches = 0;
  // Each round presses the slot once and launches anew: the first starts the wait, the second pays
  // to skip it, the third opens the pack, which makes three. The limit of nine turns a pack that
  // stays into a failed count instead of an endless loop.
  for (; !PackIn(0).empty() && launches < 9; ++launches) {
    client_->Click("slot0");
    client_->StepFor(1s);
    if (client_->IsShown("SkipPackTimer")) client_->Click("priceButton");
    // Just a few steps, so that the client ends soon after the press.
    client_->Step(5);
    const Instant now = client_->Get<Clock>().Now();
    Enter(LocalPlayers::clanless);
    // The new client takes over the time of the old one, so the countdown goes on from where it
    // was.
    client_->SetWallClock(now);
    client_->StepFor(2s);
  }
  EXPECT_EQ(launches, 3);
  EXPECT_GT(Cards(), cards);
  EXPECT_LE(gems - Gems(), 6);
}

TEST_F(PacksWalkTest, TheOfferToSkipEndsWithTheWaitAndWhoCannotPayKeepsHisPack) {
  Enter(LocalPlayers::clanless);
  client_->Click("slot0");
  Await([&] { return client_->IsShown("slot0/priceLabel"); });
  Press("slot0", [&] { return client_->IsShown("SkipPackTimer"); });
  // The refusal is made up: whatever the player owns, the server's answer speaks of 2 gems where 6
  // are needed.
  const Subscription poverty = SwitchOn(
      {.kind = Fault::Error,
       .path = "/skip",
       .times = 1,
       .code = "insufficient_currency",
       .params = Json::Object{{"itemId", "PACK_SUPPLY"}, {"currencyType", "GM"}, {"balance", 2}, {"required", 6}}});
  client_->Click("priceButton");
  Await([&] { return client_->IsShown("NotEnoughCurrency"); });
  client_->StepFor(1s);
  client_->Back();
  client_->StepFor(2s);
  client_->TakeErrors();
  EXPECT_TRUE(client_->IsShown("SkipPackTimer"));

  // Once the wait is over there is nothing left to skip: the offer closes by itself, and a click
  // opens the pack without gems.
  Wait(60s);
  EXPECT_FALSE(client_->IsShown("SkipPackTimer"));
  client_->Click("slot0");
  SeeAllCards();
  EXPECT_EQ(PackIn(0), "");
}

TEST_F(PacksWalkTest, ThePackForSkullsWaitsForMoreOfThem) {
  Enter(LocalPlayers::clanless);
  Take("killPack", Fault::Refused);
  // A minute brings the free pack back, but not this one, which has to be filled again.
  Wait(60s);
  EXPECT_FALSE(client_->IsUsable("killPack"));
}

TEST_F(PacksWalkTest, EachStateSaysWhatCanBeDone) {
  Enter(LocalPlayers::clanless);
  const Instant now = client_->Get<Clock>().Now();
  // Pack, delay and countdown are the same for all slots built here, so a different look comes
  // from the state, the price or a flag.
  const auto slot = [&](GachaSlotState state, std::optional<Price> price = {}) {
    return GachaSlotModel{
        .state = state, .pack_id = "PACK_WAR", .open_delay = 60, .countdown = now + 1h, .price = price};
  };
  GachaSlotModel highlighted = slot(GachaSlotState::Unlocked), skippable = slot(GachaSlotState::Locked);
  highlighted.ftue = skippable.can_interact_when_locked = true;
  // The same view goes through all cases in turn. The plain unlocked slot comes again after the
  // highlighted one to show that the glow is taken away. While opening, a price of 3 can be
  // pressed; a price of 0 counts like none.
  Expect<GachaSlotModel>("slot0", {{slot(GachaSlotState::Empty), "idle emptySign"},
                                   {{GachaSlotState::Awarded, "PACK_WAR"}, "idle"},
                                   {slot(GachaSlotState::Unlocked), "usable countdown action"},
                                   {highlighted, "usable countdown action highlight"},
                                   {slot(GachaSlotState::Unlocked), "usable countdown action"},
                                   {slot(GachaSlotState::Locked), "idle lock countdown action"},
                                   {skippable, "usable lock countdown action"},
                                   {slot(GachaSlotState::Open), "usable action"},
                                   {slot(GachaSlotState::Opening, Price{"GM", 3}), "usable countdown priceObject"},
                                   {slot(GachaSlotState::Opening, Price{"GM", 0}), "idle countdown"},
                                   {slot(GachaSlotState::Opening), "idle countdown"}});
  Expect<KillPackModel>("killPack", {{{KillPackState::Unlocked, {}, 4, 10}, "idle progressBar"},
                                     {{KillPackState::Open, {}, 10, 10}, "usable readySign"},
                                     {{KillPackState::Locked, now + 1h, 0, 10}, "idle countdown"},
                                     {{KillPackState::Loading}, "idle"}});
}

}  // namespace
}  // namespace OrvikGames::Tamsic
