/*
 * Tests how the deck service reconciles the player's own changes with saves and with profiles from
 * the backend. A change shows at once and is starred until a save that contains it is accepted;
 * profiles do not overwrite it before then, nor do those requested before that save. The tests
 * play the backend by hand: they change its decks, answer or refuse the last request, and hand in
 * profiles of a chosen age. The later tests cover warlord changes, the selected tab, slots, sums
 * and whether a deck is valid.
 */
#include "deck_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr char war[] = "deck_war";

class DeckServiceTest : public DeckTest {
 protected:
  // The decks must be stored before Begin, which copies the backend into the first profile.
  DeckServiceTest() {
    Store(war, {"Wa", "Wb"});
    Begin();
  }

  void Add(const char* bodyguard, int tab = 0) { service_->AddBodyguard(bodyguard, war, tab); }
};

// Two saves and several profiles are interleaved with changes. It matters what was in the request
// when it was sent, not what the deck holds when the answer comes.
TEST_F(DeckServiceTest, WhatThePlayerHasBuiltStaysUntilItIsSaved) {
  Add("c");
  ReceiveProfile();
  EXPECT_THAT(TabsOf(war), ElementsAre("Wac*", "Wb"));

  const Recording first(service_->SaveDeck(war, 0));
  EXPECT_THAT(TakeSaves(),
              ElementsAre(R"({"deckId":"deck_war","selectedTab":0,"warlord":"W",)"
                          R"("decks":[["a","c"],["b"]],"trainingCageId":null,"trainingCageBattleIndex":null})"));
  Add("d");
  Add("d", 1);
  // Adding and removing "d" leaves the second tab as it was sent. It keeps its star while the save
  // runs and loses it with the answer, unlike the first tab, which has gained a "d".
  service_->DeleteBodyguard("d", war, 1);
  ReceiveProfile();
  EXPECT_THAT(TabsOf(war), ElementsAre("Wacd*", "Wb*"));
  Store(war, {"Wac", "Wb"});
  AcceptSave();
  EXPECT_THAT(first.values, SizeIs(1));
  EXPECT_THAT(TabsOf(war), ElementsAre("Wacd*", "Wb")) << "What came after the save was sent is not saved yet.";

  const Recording second(service_->SaveDeck(war, 0));
  EXPECT_THAT(TakeSaves(), SizeIs(1));
  Last().Answer("{}");
  // Its content is still "Wac". Taking it would undo the "d" that has just been saved.
  ReceiveProfile(1s);
  EXPECT_THAT(TabsOf(war), ElementsAre("Wacd", "Wb")) << "The profile is from before the save.";
  // A profile that is newer than the save wins, even with fewer tabs than before.
  Store(war, {"We"});
  ReceiveProfile();
  EXPECT_THAT(TabsOf(war), ElementsAre("We"));
}

// The second save waits for the first. When that is refused, just its own caller gets the error,
// the change keeps its star, and the waiting save is sent.
TEST_F(DeckServiceTest, AFailedSaveIsForgottenByNobody) {
  Add("c");
  const Recording failed(service_->SaveDeck(war, 0));
  const Recording next(service_->SaveDeck(war, 0));
  EXPECT_THAT(TakeSaves(), SizeIs(1)) << "Two at once might arrive in the wrong order.";
  Last().Refuse("broken");
  Pass();
  EXPECT_EQ(CodeOf(failed.error), "broken");
  EXPECT_THAT(TabsOf(war), ElementsAre("Wac*", "Wb"));
  EXPECT_THAT(TakeSaves(), SizeIs(1));
  Store(war, {"Wac", "Wb"});
  AcceptSave();
  EXPECT_THAT(next.values, SizeIs(1));
  EXPECT_THAT(TabsOf(war), ElementsAre("Wac", "Wb"));
}

TEST_F(DeckServiceTest, ASaveIsCarriedThroughAlsoIfNobodyWaitsForIt) {
  Add("c");
  // Dropping the subscription does not cancel the request, and the answer still removes the star.
  service_->SaveDeck(war, 0).Subscribe().Dispose();
  EXPECT_TRUE(Last().IsAwaited());
  Last().Answer("{}");
  EXPECT_THAT(TabsOf(war), ElementsAre("Wac", "Wb"));
}

// A save with nothing to send completes with one value like any other, so callers need no special
// case.
TEST_F(DeckServiceTest, SendsNothingWithoutAChangeOrAWarlord) {
  const auto expect_done = [&](const Observable<Unit>& save) { EXPECT_THAT(Recording(save).values, SizeIs(1)); };
  expect_done(service_->SaveDeck(war, 0));
  Add("c");
  // There is a change by now, but a selected tab outside the deck, above or below, is not sent.
  expect_done(service_->SaveDeck(war, 7));
  expect_done(service_->SaveDeck(war, -5));
  service_->SetWarlord("", war, /*silent=*/true);
  // Removing the warlord removes the bodyguards of both tabs.
  EXPECT_THAT(TabsOf(war), ElementsAre("*", "*"));
  expect_done(service_->SaveDeck(war, 0));
  EXPECT_THAT(TakeSaves(), IsEmpty());
}

// The cage is no longer current when the save is sent, so its id and index must have been kept
// with the deck when it was changed.
TEST_F(DeckServiceTest, TheDeckOfATrainingBattleIsSavedAsSuchAlsoAfterwards) {
  service_->SetCurrentTrainingCageBattle(TrainingCageBattleDeckEdit{"c1", 3});
  service_->SetWarlord("W", "c1_BATTLE_3", /*silent=*/true);
  service_->SetCurrentTrainingCageBattle({});
  const Recording save(service_->SaveDeck("c1_BATTLE_3", 0));
  EXPECT_THAT(TakeSaves(), ElementsAre(testing::HasSubstr(R"("trainingCageId":"c1","trainingCageBattleIndex":3)")));
}

// A change that is not silent waits for the present deck to be saved, with the loading counter
// raised. Then the saved decks with the new warlord fill the tabs in order: "Vc" and "Vd", with
// "Wf" between them skipped.
TEST_F(DeckServiceTest, AWarlordGetsHisBodyguardsBack) {
  backend_.saved_decks[war] = {TabOf("Vc"), TabOf("Wf"), TabOf("Vd")};
  ReceiveProfile();
  Add("e");
  service_->SetWarlord("V", "", /*silent=*/false);
  EXPECT_THAT(TabsOf(war), ElementsAre("Wae*", "Wb")) << "The present deck is saved first.";
  EXPECT_TRUE(PresentValue(loading_.IsLoading()).value());
  // This is set before AcceptSave, which answers with the backend as it stands. The way back to
  // "W" below relies on these entries.
  backend_.saved_decks[war] = {TabOf("Vc"), TabOf("Vd"), TabOf("Wae"), TabOf("Wb")};
  Store(war, {"Wae", "Wb"});
  AcceptSave();
  EXPECT_FALSE(PresentValue(loading_.IsLoading()).value());
  EXPECT_THAT(TabsOf(war), ElementsAre("Vc*", "Vd*"));
  service_->SetWarlord("W", "", /*silent=*/true);
  EXPECT_THAT(TabsOf(war), ElementsAre("Wae*", "Wb*"));
}

// The old warlord and the unsaved "c" both survive. Going on would have lost the change.
TEST_F(DeckServiceTest, TheWarlordStaysIfThePresentDeckCannotBeSaved) {
  Add("c");
  service_->SetWarlord("V", war, /*silent=*/false);
  Last().Refuse("broken");
  Pass();
  EXPECT_THAT(errors.reports, SizeIs(1));
  EXPECT_THAT(TabsOf(war), ElementsAre("Wac*", "Wb"));
}

// Once the change is saved, a profile without the deck leaves one empty tab with a default name,
// so screens still find a tab at index 0.
TEST_F(DeckServiceTest, ADeckThatTheProfileLacksIsEmptyButNotForgotten) {
  const Recording heard(service_->GetDeckObservable(war));
  Add("c");
  backend_.decks = {};
  ReceiveProfile();
  EXPECT_THAT(TabsOf(war), ElementsAre("Wac*", "Wb"));
  const Recording save(service_->SaveDeck(war, 0));
  Last().Answer("{}");
  ReceiveProfile();
  EXPECT_THAT(TabsOf(war), ElementsAre(""));
  EXPECT_EQ(heard.values.back()->decks.at(0)->deck_name, "Deck 1");
}

// While editing, news for "deck_war" is held back, but "other" changes at once. When editing ends,
// the held tabs are taken over without a further profile.
TEST_F(DeckServiceTest, TheDeckThatIsBeingEditedHearsAfterwardsWhatAnotherDeviceHasSaved) {
  service_->SetEditingDeck(true);
  Store(war, {"V", "Vc"});
  Store("other", {"V"});
  ReceiveProfile(1s);
  const Recording other_tab(service_->UpdateSelectedDeckTab(war, 1));
  Last().Answer("{}");
  EXPECT_THAT(TabsOf(war), ElementsAre("Wa", "Wb"));
  EXPECT_THAT(TabsOf("other"), ElementsAre("V"));
  service_->SetEditingDeck(false);
  EXPECT_THAT(TabsOf(war), ElementsAre("V", "Vc"));
  // The profile says tab 0 but is older than the choice, so the choice holds.
  EXPECT_EQ(Recording(service_->GetDeckObservable(war)).values.at(0)->selected_deck_tab, 1);
}

// The backend never learns of the choice here and goes on reporting tab 0. That is ignored while
// the request runs and in a profile from before it, but believed in a later one.
TEST_F(DeckServiceTest, TheTabThatThePlayerHasChosenStaysWhileItIsBeingSent) {
  const auto selected = [&] { return Recording(service_->GetDeckObservable(war)).values.at(0)->selected_deck_tab; };
  const Recording update(service_->UpdateSelectedDeckTab(war, 1));
  ReceiveProfile();
  EXPECT_EQ(selected(), 1);
  Last().Answer("{}");
  ReceiveProfile(1s);
  EXPECT_EQ(selected(), 1);
  ReceiveProfile();
  EXPECT_EQ(selected(), 0);
  backend_.decks[war].current_deck_tab = 17;
  ReceiveProfile();
  EXPECT_EQ(selected(), 0) << "The deck has no such tab.";
}

// "Wa" takes a second "a" and then "c", which fills the 4 slots with the warlord counted. "d" is
// refused, and the observable, which starts with an empty text, does not tell of it.
TEST_F(DeckServiceTest, TheSlotsOfATabAreLimited) {
  const Recording added(service_->AddBodyguardObservable());
  for (const char* const id : {"a", "c", "d"}) Add(id);
  EXPECT_THAT(TabsOf(war), ElementsAre("Waac*", "Wb"));
  EXPECT_THAT(added.values, ElementsAre("", "a", "c"));
  EXPECT_FALSE(service_->HasRoom(war, 0));
  EXPECT_TRUE(service_->HasRoom(war, 1));
  // Tabs outside the deck are ignored without an error, for adding as for deleting.
  for (const int tab : {2, -7}) {
    Add("d", tab);
    service_->DeleteBodyguard("a", war, tab);
  }
  // Both copies of "a" go, and "f", which is not there, does no harm.
  service_->DeleteBodyguards({"a", "f"}, war, 0);
  service_->DeleteBodyguardsFromAllDecks({"a", "b"}, war);
  EXPECT_THAT(TabsOf(war), ElementsAre("Wc*", "W*"));
}

// The tab holds "W", "a" and "a". Points are 10 + 7 = 17, not 24, as the second "a" is not
// counted. The initiative of 4 fits 9 shared between two cards and rounded down.
TEST_F(DeckServiceTest, SumsUpEachCardOnceAtItsPresentLevel) {
  AddCard({.id = "a", .points = 7, .melee = 3, .wounds = 4, .initiative = 9});
  ReceiveProfile();
  Add("a");
  const auto tab = [&] { return *Recording(service_->GetDeckObservable(war)).values.at(0)->decks.at(0); };
  EXPECT_THAT((std::vector{tab().points, tab().melee, tab().wounds, tab().initiative}), ElementsAre(17, 3, 4, 4));
  AddCard({.id = "a", .points = 7, .melee = 5});
  ReceiveProfile();
  EXPECT_EQ(tab().melee, 5) << "It was upgraded while the deck waits to be saved.";
}

// "W" and "a" cost 10 each. A tab that does not exist is not valid, and the limit ends when the
// battle's config is taken away.
TEST_F(DeckServiceTest, OnlyADeckWithAWarlordWithinThePointsIsValid) {
  const auto is_valid = [&](int tab) -> bool { return Recording(service_->HasValidDeck(war, tab)).values.at(0); };
  EXPECT_TRUE(is_valid(0));
  EXPECT_FALSE(is_valid(5));
  service_->SetCurrentPvpConfig({{DecksConfig{DeckConfig{.points_limit = 19}}}});
  EXPECT_FALSE(is_valid(0)) << "It costs 20.";
  service_->SetCurrentPvpConfig({});
  EXPECT_TRUE(is_valid(0));
  service_->SetWarlord("", war, /*silent=*/true);
  EXPECT_FALSE(is_valid(0));
}

// One subscription is kept throughout and has to follow the friendly config as it changes. Neither
// the current tab nor the current battle's limit may touch it. A deck that costs exactly its
// limit, 20 of 20, is valid.
TEST_F(DeckServiceTest, TheDeckForFriendlyBattlesKeepsToItsOwnRulesWhateverIsOpen) {
  Store("deck_friendly", {"Wa"});
  ReceiveProfile();
  const Recording is_valid(service_->HasValidDeck("deck_friendly", -1));
  EXPECT_TRUE(is_valid.values.back());
  service_->SetCurrentDeckTab(1);
  service_->SetCurrentPvpConfig({{DecksConfig{DeckConfig{.points_limit = 10}}}});
  EXPECT_TRUE(is_valid.values.back()) << "Another battle has such limits.";
  repository.SetFriendlyPvpConfig({DecksConfig{DeckConfig{.points_limit = 19}}});
  EXPECT_FALSE(is_valid.values.back());
  repository.SetFriendlyPvpConfig({DecksConfig{DeckConfig{.points_limit = 20}}});
  EXPECT_TRUE(is_valid.values.back());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
