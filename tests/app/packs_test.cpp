#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/views/view_model.h"
#include "frontend/store/packs/gacha_models.h"
#include "game/state/game_state_repository.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The packs of the battle page, from the battle that brings one to the cards that come out of it.
class PacksWalkTest : public GameTest {
 protected:
  void Enter(const std::string& player) {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}}, .player = player});
    client_->SetWindowSize({540, 960});
    client_->StepFor(2s);
    DeclineOffer();
    client_->Click("tabs/MainBattleControl");
    client_->StepFor(1s);
  }

  void WinBattle() { Win(client_->Get<ITamsicApi>().MatchMaking().FindMatch({.deck_name = "deck_war"})); }

  // As a player does who does not give up: he reads the bad news, and presses again.
  void Press(const char* control, const std::function<bool()>& until) {
    for (int seconds = 0; !until(); ++seconds) {
      if (seconds == 60) throw DriverError(Format("Pressing '{0}' leads nowhere.", control));
      try {
        client_->Click(client_->IsShown("Continue") ? "Continue" : control);
      } catch (const DriverError&) {
        // It is covered while the client waits for an answer.
      }
      client_->StepFor(1s);
    }
  }

  void SeeAllCards() {
    Await([&] { return client_->IsShown("Gacha"); });
    Press("dismissButton", [&] { return !client_->IsShown("Gacha"); });
  }

  // In long strides.
  void Wait(Duration span) { client_->Step(static_cast<int>(span / 500ms), 500ms); }
  void Await(const std::function<bool()>& condition) { client_->StepUntil(condition, 30s); }

  // What the screens show.
  Shared<const PlayerProfile> Profile() const {
    return *PresentValue(client_->Get<GameStateRepository>().PlayerProfile());
  }
  int Gems() const { return Profile()->GetCurrency("GM"); }
  int Cards() const {
    int copies = 0;
    for (const auto& [id, card] : Profile()->cards) copies += card->quantity;
    return copies;
  }
  std::string PackIn(std::size_t slot) const {
    const std::optional<GachaSlot>& found = Profile()->gacha_slots.at(slot);
    return found ? found->pack_id : "";
  }
  int PriceOn(const char* label) const { return std::stoi(client_->TextOf(label)); }
};

TEST_F(PacksWalkTest, AWonPackIsStartedSkippedAndOpened) {
  Enter(LocalPlayers::clanless);
  EXPECT_FALSE(client_->IsUsable("slot2"));
  WinBattle();
  Await([&] { return !PackIn(2).empty(); });
  Server().Take(Shortcut::GivePacks);
  Await([&] { return !PackIn(3).empty(); });
  const int gems = Gems(), cards = Cards();

  client_->Click("slot2");
  Await([&] { return client_->IsShown("slot2/priceLabel"); });
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("slot3/lock"));
  const int first_price = PriceOn("slot2/priceLabel");
  Wait(30s);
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

  client_->Click("slot2");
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
      faults.Add(SwitchOn({.kind = kind, .path = path, .times = 1}));
    }
    Press("slot3", [&] { return client_->IsShown("slot3/priceLabel"); });
    const int price = PriceOn("slot3/priceLabel");
    Press("slot3", [&] { return client_->IsShown("SkipPackTimer"); });
    Press("priceButton", [&] { return !client_->IsShown("SkipPackTimer"); });
    Press("slot3", [&] { return PackIn(3).empty(); });
    client_->StepFor(6s);  // until a late answer has come
    if (client_->IsShown("Gacha")) SeeAllCards();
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
  for (; !PackIn(0).empty() && launches < 9; ++launches) {
    client_->Click("slot0");
    client_->StepFor(1s);
    if (client_->IsShown("SkipPackTimer")) client_->Click("priceButton");
    client_->Step(5);
    const Instant now = client_->Get<Clock>().Now();
    Enter(LocalPlayers::clanless);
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

  Wait(60s);
  EXPECT_FALSE(client_->IsShown("SkipPackTimer"));
  client_->Click("slot0");
  SeeAllCards();
  EXPECT_EQ(PackIn(0), "");
}

// --- What each state looks like

class PackLooksTest : public PacksWalkTest {
 protected:
  // Whether it can be pressed, and what it shows of its parts.
  std::string LookOf(const std::string& pack) const {
    std::string look = client_->IsUsable(pack) ? "usable" : "idle";
    for (const char* const part :
         {"emptySign", "lock", "countdown", "action", "priceObject", "highlight", "progressBar", "readySign", "away"}) {
      if (client_->IsShown(Format("{0}/{1}", pack, part))) look += Format(" {0}", part);
    }
    return look;
  }

  // One after the other, in place of what the service tells.
  template <class Model>
  void Expect(const char* pack, const std::vector<std::pair<Model, std::string>>& cases) {
    auto* const view = client_->Find(pack).FindBelow<IViewModel<Model>>();
    int number = 0;
    for (const auto& [model, look] : cases) {
      view->SetModel(std::make_shared<Model>(model));
      client_->StepFor(500ms);
      EXPECT_EQ(LookOf(pack), look) << pack << ", case " << number;
      ++number;
    }
  }
};

TEST_F(PackLooksTest, EachStateSaysWhatCanBeDone) {
  Enter(LocalPlayers::clanless);
  const Instant now = client_->Get<Clock>().Now();
  const auto slot = [&](GachaSlotState state, std::optional<Price> price = {}) {
    return GachaSlotModel{
        .state = state, .pack_id = "PACK_WAR", .open_delay = 60, .countdown = now + 1h, .price = price};
  };
  GachaSlotModel highlighted = slot(GachaSlotState::Unlocked), skippable = slot(GachaSlotState::Locked);
  highlighted.ftue = skippable.can_interact_when_locked = true;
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
  Expect<FreePackModel>("freePack", {{{FreePackState::Open, {}, true}, "usable readySign"},
                                     {{FreePackState::Locked, now + 1h, true}, "idle countdown"},
                                     {{FreePackState::Locked, now - 1h, true}, "idle"},
                                     {{FreePackState::Unavailable, {}, true}, "idle away"}});
}

// --- The packs that come again

TEST_F(PacksWalkTest, ThePackForAVideoWaitsOnlyWhenTheVideoHasPaid) {
  Enter(LocalPlayers::clanless);
  const auto watch = [&] {
    client_->Click("adFreePack");
    client_->StepFor(1s);
  };
  watch();
  client_->Click("leaveButton");
  client_->StepFor(2s);
  {
    const Subscription refusal = SwitchOn({.kind = Fault::Error, .path = "/watched"});
    watch();
    Wait(25s);  // the menu waits for the reward, but not for ever
  }
  EXPECT_TRUE(client_->IsUsable("adFreePack"));
  EXPECT_FALSE(client_->IsShown("Gacha"));

  watch();
  SeeAllCards();
  client_->StepFor(2s);
  EXPECT_FALSE(client_->IsUsable("adFreePack"));
  Wait(60s);
  EXPECT_TRUE(client_->IsUsable("adFreePack"));
}

TEST_F(PacksWalkTest, WhatWasTakenComesAgainInItsTimeHoweverItWasBought) {
  Enter(LocalPlayers::clanless);
  const std::pair<const char*, Fault::Kind> purchases[] = {{"killPack", Fault::Refused}, {"freePack", Fault::CutOff}};
  for (const auto& [pack, kind] : purchases) {
    const Subscription fault = SwitchOn({.kind = kind, .path = "/buy", .times = 1});
    Press(pack, [&] { return client_->IsShown("Gacha"); });
    SeeAllCards();
    client_->StepFor(3s);
    client_->TakeErrors();
    EXPECT_FALSE(client_->IsUsable(pack)) << pack;
    EXPECT_TRUE(client_->IsShown(Format("{0}/countdown", pack)));
  }
  Wait(60s);
  EXPECT_TRUE(client_->IsUsable("freePack"));
  EXPECT_FALSE(client_->IsUsable("killPack"));
}

TEST_F(PacksWalkTest, AVideoPaysOnceWhateverTheNetworkDoes) {
  Enter(LocalPlayers::past_tutorial);
  const auto can_watch = [&] { return client_->IsUsable("adFreePack") && client_->IsShown("adFreePack/readySign"); };
  for (const Fault::Kind kind : {Fault::CutOff, Fault::Refused}) {
    const Subscription fault = SwitchOn({.kind = kind, .path = "/watched", .times = 1});
    const int cards = Cards();
    client_->Click("adFreePack");
    SeeAllCards();
    client_->StepFor(5s);
    EXPECT_EQ(Cards(), cards + 5 + 1) << "one of them for the clan's dedication";
    EXPECT_FALSE(client_->IsShown("Gacha") || can_watch());

    Wait(60s);
    Await(can_watch);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
