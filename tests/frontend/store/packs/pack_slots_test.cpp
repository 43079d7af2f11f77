/*
 * Checks how the slots that hold packs follow from the profile, the clock and the store's price,
 * and what a press on a slot sets off. A test writes slots into a profile as JSON, reads the
 * newest model from the service, presses it and compares the sounds, requests and dialogs that the
 * fakes noted. The backend answers when the test says so, which lets a test look between request,
 * answer, new profile and next press.
 */
#include "api/records/card_data.h"
#include "frontend/store/packs/lost_award.h"

#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum GachaSlotState;

// openDelay counts seconds and unlocksIn milliseconds: opening has 1,800,000 ms, half of its 3600
// s, still to go. A slot without unlocksIn has not been started, and a negative value means that
// its time is over.
constexpr char waiting[] = R"({"packId":"PACK","openDelay":3600})",
               opening[] = R"({"packId":"PACK","openDelay":3600,"unlocksIn":1800000})",
               ready[] = R"({"packId":"PACK","openDelay":3600,"unlocksIn":-1000})";

class PackSlotsTest : public PacksTest {
 protected:
  void SetSlots(const std::string& slots) { SetProfile(SlotsText(slots)); }
  static std::string SlotsText(const std::string& slots) { return Format(R"("gachaSlots":[{0}])", slots); }

  // Subscribes anew on each call, so a press through Slot() goes to the newest model. The stream
  // must give a value at once, as back() on an empty list is undefined.
  Shared<GachaSlotModel> Slot(int index = 0) const {
    return Recording(service_->CreateGachaSlotModel(index)).values.back();
  }
  int PriceOf(int index = 0) const { return Slot(index)->price.value_or(Price()).amount; }
};

TEST_F(PackSlotsTest, TheProfileAndTheTimeSayHowASlotStands) {
  // An index outside the list, a null and a slot without packId all count as Empty. A waiting slot
  // is Locked while another one is opening, but a neighbour that is ready does not hold it back.
  const struct {
    std::string slots;
    int index;
    GachaSlotState state;
    int price;
  } cases[] = {
      {"", 0, Empty, 0},
      {"null", 0, Empty, 0},
      {waiting, -1, Empty, 0},
      {R"({"openDelay":5})", 0, Empty, 0},
      {waiting, 0, Unlocked, 50},
      {Format("{0},{1}", waiting, opening), 0, Locked, 50},
      {Format("{0},{1}", waiting, opening), 1, Opening, 26},
      {Format("{0},{1}", waiting, ready), 0, Unlocked, 50},
      {ready, 0, Open, 1},
      {R"({"packId":"PACK","unlocksIn":5000})", 0, Opening, 0},
      {R"({"packId":"PACK","openDelay":5,"unlocksIn":9000})", 0, Opening, 50},
      {R"({"packId":"UNHEARD_OF","openDelay":5})", 0, Unlocked, 0},
  };
  // The expected prices fit 1 + 49 times the share of the delay still left, rounded up: 1800 of
  // 3600 s gives 25.5, so 26, and a finished pack costs 1. More time left than the delay, 9000 ms
  // of 5 s, stays at 50. PriceOf gives 0 where there is no price.
  for (const auto& [slots, index, state, price] : cases) {
    SetSlots(slots);
    EXPECT_EQ(Slot(index)->state, state) << slots;
    EXPECT_EQ(PriceOf(index), price) << slots;
  }
}

TEST_F(PackSlotsTest, ThePriceFallsUntilThePackIsOpenAndTheNextOneCanBegin) {
  SetSlots(Format("{0},{1}", opening, waiting));
  const Recording first(service_->CreateGachaSlotModel(0)), second(service_->CreateGachaSlotModel(1));
  EXPECT_EQ(first.values.size(), 1u);
  Pass(1799s);
  EXPECT_EQ(first.values.back()->price, (Price{"GM", 2}));
  EXPECT_EQ(second.values.back()->state, Locked);
  // The extra millisecond carries the clock past the end of the 1800 s, and the same moment frees
  // the second slot.
  Pass(1s + 1ms);
  EXPECT_EQ(first.values.back()->state, Open);
  EXPECT_EQ(second.values.back()->state, Unlocked);
}

TEST_F(PackSlotsTest, APressDoesWhatTheStateAsksFor) {
  const std::string locked = Format("{0},{1}", waiting, opening);
  const struct {
    std::string slots;
    bool can_skip_locked;
    std::vector<std::string> sounds, requests, dialogs;
  } cases[] = {{"null", true, {}, {}, {}},
               {waiting, false, {"ui_button_click"}, {"/gacha/v1/0/unlock"}, {}},
               {locked, false, {}, {}, {}},
               {locked, true, {"ui_button_click"}, {}, {"SkipPackTimer"}},
               {opening, false, {"ui_button_click"}, {}, {"SkipPackTimer"}},
               {R"({"packId":"UNHEARD_OF","openDelay":5,"unlocksIn":5000})", false, {"ui_button_click"}, {}, {}},
               {ready, false, {"ui_gacha_open", "start"}, {"/gacha/v1/0/open"}, {}}};
  for (const auto& [slots, can_skip_locked, sounds, requests, dialogs] : cases) {
    // A press that sent a request leaves the service busy until a newer profile shows, so each
    // case starts with a new service.
    service_ = services.Create<GachaService>();
    // The space between the last braces is needed: Format turns a doubled brace into a single one,
    // and the JSON would lose its end.
    Configure(Format(R"({"gachaSlots":{"isLockedChestSkipEnabled":{0}} })", can_skip_locked ? "true" : "false"));
    SetSlots(slots);
    Slot()->on_open_clicked();
    EXPECT_EQ(around_.TakeCalls(), sounds) << slots;
    EXPECT_EQ(TakeRequests(), requests) << slots;
    EXPECT_EQ(dialogs_.GetDialogStackSceneNames(), dialogs) << slots;
    dialogs_.HideAllDialogs(DialogResult::Abort, false);
  }
}

TEST_F(PackSlotsTest, OneThingAtATimeUntilTheScreenShowsWhatCameOfIt) {
  SetSlots(waiting);
  Slot()->on_open_clicked();
  Slot()->on_open_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre("/gacha/v1/0/unlock"));
  Answer("{}");
  EXPECT_THAT(RequestsIn(200ms), ElementsAre(profile_call_));
  EXPECT_TRUE(PresentValue(loading_.IsLoading()).value());
  Answer(ProfileText(SlotsText(waiting)));
  EXPECT_FALSE(PresentValue(loading_.IsLoading()).value());
  Slot()->on_open_clicked();
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "The screen still shows the old profile.";

  FollowProfiles();
  Slot()->on_open_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre("/gacha/v1/0/unlock"));
}

TEST_F(PackSlotsTest, AfterALostAnswerANewProfileComesBeforeTheNextTry) {
  FollowProfiles();
  SetSlots(ready);
  Slot()->on_open_clicked();
  TakeRequests();
  Last().Refuse("network_error");
  ASSERT_EQ(errors.reports.size(), 1u);
  EXPECT_THAT(around_.TakeCalls(), ElementsAre("ui_gacha_open", "start", "cancel"));
  // The lost answer leaves open whether the pack was opened, so a press sends nothing until the
  // error is dismissed and a fresh profile has come.
  Slot()->on_open_clicked();
  EXPECT_THAT(TakeRequests(), IsEmpty());

  errors.dismissals[0].Yield({});
  EXPECT_THAT(RequestsIn(200ms), ElementsAre(profile_call_));
  Answer(ProfileText(SlotsText("null")));
  EXPECT_EQ(Slot()->state, Empty);
  SetSlots(ready);
  Slot()->on_open_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre("/gacha/v1/0/open"));
}

TEST_F(PackSlotsTest, WhatWasInAPackIsSeenThoughTheAnswerWasLost) {
  const auto profile = [](const char* slot, int coins, int squires, int wins, int packs) {
    return Format(
        R"({0},"wallet":{{"CN":{1}}},"cards":{{"SQUIRE":{{"quantity":{2}}}}},"valueTrackers":{{"battlesWon":{3},"chestsOpened":{4}}})",
        SlotsText(slot), coins, squires, wins, packs);
  };
  // Before the press there are 7 coins, 1 squire, 4 wins and 1 opened pack. A count of 2 opened
  // packs proves that the request got through: the two extra squires are then shown as the
  // contents, unless a win came in between. If nothing was gained, a message has to do. With the
  // count still at 1, the failure is reported.
  const struct {
    std::string after;
    std::vector<std::string> dialogs;
    std::size_t errors;
  } cases[] = {
      {profile("null", 7, 3, 4, 2), {"Gacha"}, 0},
      {profile("null", 7, 3, 5, 2), {"MessagePopup"}, 0},  // a battle may have paid as well
      {profile("null", 7, 1, 4, 2), {"MessagePopup"}, 0},  // perhaps something that no profile tells of
      {profile(ready, 7, 1, 4, 1), {}, 1},
  };
  CardData cards;
  cards.characters["SQUIRE"] = std::make_shared<Character>(Character{.id = "SQUIRE"});
  repository.SetCardData(std::make_shared<CardData>(cards));
  FollowProfiles();
  for (const auto& [after, dialogs, reports] : cases) {
    service_ = services.Create<GachaService>();
    repository.QueuePlayerProfile(ProfileWith(profile(ready, 7, 1, 4, 1)));
    Slot()->on_open_clicked();
    Last().Refuse("network_error");
    RequestsIn(200ms);
    Answer(ProfileText(after));
    Pass();
    EXPECT_EQ(dialogs_.GetDialogStackSceneNames(), dialogs) << after;
    // Reports add up over the cases, so the one that expects an error has to stay last.
    EXPECT_EQ(errors.reports.size(), reports) << after;
    dialogs_.HideAllDialogs(DialogResult::Abort, false);
  }
}

TEST_F(PackSlotsTest, ALostAwardIsWhatThePlayerHasMore) {
  const Shared<PlayerProfile> before = ProfileWith(
      R"("wallet":{"CN":5,"GM":3},"cards":{"SQUIRE":{"quantity":1},"LANCER":{"quantity":2}},"wildcards":{"W":{"currentAmount":1}})");
  const Shared<PlayerProfile> after = ProfileWith(
      R"("wallet":{"CN":9,"GM":3},"cards":{"SQUIRE":{"quantity":4},"LANCER":{"quantity":2}},"wildcards":{"W":{"currentAmount":3,"maxAmount":9}},
         "valueTrackers":{"chestsOpened":1})");
  // Gains alone count: CN 9 - 5 = 4, SQUIRE 4 - 1 = 3, and W 3 - 1 = 2 with its new amount 3 and
  // limit 9. What stayed the same is left out, and the other way round, with nothing but losses,
  // there is no award at all.
  AwardItemsEvent award;
  award.awarded_currency = {{"CN", 4}};
  award.awarded_items = {{.id = "SQUIRE", .quantity = 3, .previous_quantity = 1}};
  award.awarded_wildcards = {{"W", 2, 3, 9}};
  EXPECT_EQ(AwardBetween(*before, *after), award);
  EXPECT_EQ(AwardBetween(*after, *before), std::nullopt);
}

TEST_F(PackSlotsTest, SomeSecondsAfterAFailureThePlayerCanTryAgainWhateverTheMenuDoes) {
  SetSlots(ready);
  Slot()->on_open_clicked();
  Last().Refuse("pack_locked");
  errors.dismissals.at(0).Yield({});
  RequestsIn(200ms);
  Answer(ProfileText(SlotsText(ready)));
  // FollowProfiles is not called here, so the menu never takes in the new profile; after 11 s more
  // the press must work all the same.
  RequestsIn(11s);
  Slot()->on_open_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre("/gacha/v1/0/open"));
}

class SkipTimerTest : public PackSlotsTest {
 protected:
  SkipTimerTest() {
    FollowProfiles();
    SetSlots(opening);
    Slot()->on_open_clicked();
    dialog_ = dialogs_.requests.at(0);
  }

  Shared<FakeDialogs::Dialog> dialog_;
};

TEST_F(SkipTimerTest, ItClosesWhenThereIsNothingLeftToSkip) {
  const Recording result(dialog_->Result());
  Pass(1799s);
  EXPECT_FALSE(result.is_completed);
  Pass(2s);
  EXPECT_TRUE(result.is_completed);
}

TEST_F(SkipTimerTest, ItClosesWhenAnEarlierTryHasComeThroughAfterAll) {
  const Recording result(dialog_->Result());
  // SetSlots stamps the profile anew, so the wait starts again at 1800 s. A new profile as such
  // must not close the dialog.
  SetSlots(opening);
  EXPECT_FALSE(result.is_completed);
  SetSlots(ready);
  EXPECT_TRUE(result.is_completed);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
