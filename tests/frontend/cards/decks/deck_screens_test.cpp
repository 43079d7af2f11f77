/*
 * Drives the view models of the deck summary and the deck editor against the real deck services
 * and a backend held in memory. A test builds a purpose from campaign rules, records the models
 * made for it, and then reads either the models or the decks underneath, where a star marks a
 * change that is not saved. Many of the tests turn on lent decks, which either lie over the
 * player's deck or are written into it. Changes to the backend reach the models only with the next
 * received profile, while campaign progress is pushed through its own subject and may need a pass
 * of the main loop.
 */
#include "api/records/live_events.h"
#include "frontend/cards/decks/deck_summary_models.h"
#include "frontend/cards/decks/edit_deck_models.h"

#include "deck_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

Shared<LiveEvent> CampaignWith(Campaign campaign) {
  auto event = std::make_shared<LiveEvent>();
  event->id = "campaign";
  event->campaign = std::make_shared<const Campaign>(std::move(campaign));
  return event;
}

Shared<LiveEvent> CampaignUnder(DeckConfig rules) {
  return CampaignWith({.decks = DecksConfig{std::move(rules)}});
}

// Sorted, so the order of the cards on the screen is not checked. Duplicates stay: two copies of
// "x" and one "c" give "cxx".
std::string Letters(const CharacterModels& cards) {
  std::string letters;
  for (const auto& card : cards) letters += card->id;
  std::ranges::sort(letters);
  return letters;
}

std::vector<std::string> Ids(std::string_view letters) {
  std::vector<std::string> ids;
  for (const char letter : letters) ids.emplace_back(1, letter);
  return ids;
}

class DeckScreensTest : public DeckTest {
 protected:
  // Replaces the plain cards of the fixture by cards with a faction and an allegiance. Sylith is
  // Aurelan, while Vharn and Grukk are both Destroyer and so allies of each other.
  DeckScreensTest() {
    // "x" can only be lent.
    const std::pair<const char*, const char*> factions[] = {{"W", "Vharn"},  {"V", "Sylith"}, {"a", "Vharn"},
                                                            {"b", "Grukk"},  {"c", "Sylith"}, {"d", "Vharn"},
                                                            {"e", "Sylith"}, {"f", "Sylith"}, {"x", "Vharn"}};
    for (const auto& [id, faction] : factions) {
      const bool is_aurelan = faction == std::string("Sylith");
      AddCard({.id = id, .faction = faction, .points = 10, .allegiance = is_aurelan ? "Aurelan" : "Destroyer"});
    }
    // AddCard sets the quantity to 1 whatever it is given, so "x" has to be made unowned
    // afterwards. The stored card is const, hence the copy.
    Character lent = **backend_.cards->Find("x");
    lent.quantity = 0;
    (*backend_.cards)["x"] = std::make_shared<const Character>(lent);
    // This must come before Begin, which sends a copy of the backend as the first profile. Later
    // changes to the backend need another ReceiveProfile.
    for (const char* const deck : {"deck_war", "campaign", "c1_BATTLE_3"}) Store(deck, {"Wd", "Wdb"});
    Begin();
  }

  using Editor = Recording<Shared<EditDecksModel>>;
  // The filter is handed over as a subject, so a test can change it while an editor is open and
  // gets a new model from it.
  Observable<Shared<EditDecksModel>> Edit(const DeckPurpose& purpose) {
    return decks_.Resolve<EditDeckModels>()->Create(purpose, filter_);
  }

  BehaviourSubject<DeckFilter> filter_{DeckFilter::FactionOnly};
};

// The first tab is "Wd" wherever a deck is stored, so "W" and "d" are missing from what is
// offered. "x" never appears, since the player does not own it.
TEST_F(DeckScreensTest, OfferWhatTheBattleAllows) {
  const DeckConfig loyal = {.warlord_faction_only = true}, grukk = {.faction = {"Grukk"}};
  const DeckConfig lent = {.global_override = DeckOverride{{}, {{"x", 3}}}};
  const DeckConfig lent_warlord = {.global_override = DeckOverride{CardOverride{"W", 3}, {}, true}};
  const TrainingCageBattleDeckEdit cage = {"c1", 3, DecksConfig{grukk}};
  // With no event, the warlord's faction Vharn leaves "a", and its allies add the Grukk "b". The
  // friendly deck is not stored, so nothing is in use and nothing is filtered. A campaign ignores
  // the faction filter unless its own rules name one, and such rules are strict: under the Grukk
  // rule the allies are not let in. A lent warlord cannot be swapped, so no other is offered.
  const struct {
    const char* rules;
    DeckPurpose purpose;
    DeckFilter filter;
    const char* warlords;
    const char* bodyguards;
  } cases[] = {
      {"the warlord's faction", {}, DeckFilter::FactionOnly, "V", "a"},
      {"its allies", {}, DeckFilter::IncludeAllies, "V", "ab"},
      {"a friend", {{}, true}, DeckFilter::FactionOnly, "VW", "abcdef"},
      {"a faction", {CampaignWith({.card_filter0 = {{"Sylith"}}})}, DeckFilter::FactionOnly, "V", "cef"},
      {"any faction", {CampaignWith({})}, DeckFilter::FactionOnly, "V", "abcef"},
      {"a faction by rules", {CampaignUnder(grukk)}, DeckFilter::IncludeAllies, "", "b"},
      {"one faction", {CampaignUnder(loyal)}, DeckFilter::IncludeAllies, "V", "a"},
      {"a lent card", {CampaignUnder(lent)}, DeckFilter::FactionOnly, "V", "abcef"},
      {"a lent warlord", {CampaignUnder(lent_warlord)}, DeckFilter::FactionOnly, "", "abcef"},
      {"a cage", {{}, false, {}, {}, cage}, DeckFilter::FactionOnly, "", "b"},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.rules);
    filter_.OnNext(row.filter);
    const Editor editor(Edit(row.purpose));
    const EditDeckModel& tab = *editor.values.at(0)->decks.at(0);
    EXPECT_EQ(Letters(tab.warlord_collection), row.warlords);
    EXPECT_EQ(Letters(tab.bodyguard_collection), row.bodyguards);
  }
}

// Four causes of a redraw come before the main loop turns, the last within ReceiveProfile, which
// makes one pass. Together they may add just one model to the first.
TEST_F(DeckScreensTest, ABurstOfChangesIsDrawnOnceAndInTheSameFrame) {
  const Editor editor(Edit({}));
  EXPECT_THAT(editor.values, SizeIs(1));
  filter_.OnNext(DeckFilter::IncludeAllies);
  editor.values.at(0)->on_search_updated("b");
  // An empty deck id means the current deck, which Begin has set to "deck_war".
  service_->AddBodyguard("a", "", 0);
  ReceiveProfile();
  EXPECT_THAT(editor.values, SizeIs(2));
  const EditDecksModel& model = *editor.values.back();
  EXPECT_EQ(Letters(model.decks[0]->bodyguards), "ad");
  // "b" passes as an ally and matches the search, and this tab does not hold it yet.
  EXPECT_EQ(Letters(model.decks[0]->bodyguard_collection), "b");
  EXPECT_EQ(Letters(model.decks[1]->bodyguard_collection), "") << "This tab holds it.";
  // The warlord takes a slot too: 4 slots less "W", "a" and "d" leave 1.
  EXPECT_EQ(model.decks[0]->empty_slots, 1);
  // The size of 5 less the 4 slots of the player's rank.
  EXPECT_EQ(model.locked_slots, 1);
}

// Without the third field of the override the deck is fixed. It is shown in place of the player's
// tabs, but these are neither changed nor saved.
TEST_F(DeckScreensTest, ALentDeckThatCannotBeChangedLiesOverHisOwn) {
  const CardOverride x = {"x", 3};
  // Nothing is asked of it.
  const DeckConfig rules = {
      .points_limit = 1, .slots_limit = 2, .global_override = DeckOverride{CardOverride{"V", 2}, {x, x, {"c", 1}}}};
  const DeckPurpose purpose = {CampaignUnder(rules)};
  service_->SetCurrentDeckId("campaign");
  service_->SetCurrentLiveEvent(purpose.live_event);
  const Recording summary(decks_.Resolve<DeckSummaryModels>()->Create(purpose));
  const DeckSummaryModel& tab = *summary.values.at(0)->decks.at(1);
  EXPECT_EQ(tab.warlord->id, "V");
  EXPECT_EQ(tab.warlord->num_upgrades, 2);
  EXPECT_EQ(Letters(tab.bodyguards), "cxx");
  EXPECT_FALSE(tab.can_edit);
  // The lent deck has four cards, "V", "x", "x" and "c", so the count follows the deck and not the
  // slots limit of 2.
  EXPECT_EQ(tab.max_deck_slots, 4) << "There is no empty place, since nobody could fill it.";
  // Four cards would break both the limit of 1 point and that of 2 slots, had they been applied.
  EXPECT_TRUE(tab.can_deploy);
  summary.values.at(0)->on_dismiss_clicked();
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Wd", "Wdb"));
  EXPECT_THAT(TakeSaves(), IsEmpty());

  // A request to edit ends at the summary, as there is nothing here that he may change.
  decks_.Resolve<IDeckEditService>()->ShowEditDeckScreen(purpose);
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("DeckSummary"));
}

// With the third field set, the lent cards are written into the stored tabs, where the player can
// change them. The stars show that the backend does not know of them yet.
TEST_F(DeckScreensTest, ALentDeckIsPutIntoEachTabAtItsLevel) {
  const CardOverride x = {"x", 3};
  const DeckConfig rules = {.slots_limit = 5,
                            .global_override = DeckOverride{CardOverride{"V", 2}, {x, x, {"c", 1}}, true}};
  const DeckPurpose purpose = {CampaignUnder(rules)};
  service_->SetCurrentLiveEvent(purpose.live_event);
  const Recording summary(decks_.Resolve<DeckSummaryModels>()->Create(purpose));
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Vxxc*", "Vxxc*"));
  const DeckSummaryModel& tab = *summary.values.at(0)->decks.at(0);
  EXPECT_TRUE(tab.can_edit);
  EXPECT_TRUE(tab.hide_slot_unlock_ranks);
  EXPECT_EQ(tab.warlord->num_upgrades, 2);
  EXPECT_TRUE(tab.bodyguards.at(0)->is_deck_override);
  // The new profile still holds "Wd" and "Wdb". It must neither bring them back nor cause the lent
  // cards to be added a second time.
  ReceiveProfile();
  Pass();
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Vxxc*", "Vxxc*"));
}

// The override is keyed by the difficulty level, so it holds at level 5 and is gone at 6. The
// model stays open throughout and has to follow the progress by itself.
TEST_F(DeckScreensTest, HisOwnDeckComesBackWhenNoneIsLentAnyMore) {
  const auto reach = [this](int level) {
    campaigns_.progress.OnNext(
        std::make_shared<LiveEventCampaignSaveData>(LiveEventCampaignSaveData{.difficulty_level = level}));
    Pass();
  };
  DeckConfig rules;
  rules.overrides[5] = DeckOverride{CardOverride{"V", 2}, {{"x", 3}}, true};
  const DeckPurpose purpose = {CampaignUnder(rules)};
  service_->SetCurrentLiveEvent(purpose.live_event);
  const Recording summary(decks_.Resolve<DeckSummaryModels>()->Create(purpose));
  reach(5);
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Vx*", "Vx*"));
  // As it is saved for the battle.
  Store("campaign", {"Vx", "Vx"});
  // The player's tabs return as unsaved changes, since the lent ones had taken their place.
  reach(6);
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Wd*", "Wdb*"));
  EXPECT_EQ(summary.values.back()->decks.at(0)->warlord->id, "W");
}

// Here the backend already holds the lent deck as the campaign's own, so the player's tabs must be
// taken from elsewhere: first from the saved decks of the campaign, then from "deck_war".
TEST_F(DeckScreensTest, WhereALentDeckWasSavedOverHisOwnThatIsFoundAgain) {
  DeckConfig rules;
  rules.overrides[5] = DeckOverride{CardOverride{"V", 2}, {{"x", 3}}};
  // Creating the model is enough to set off the repair. The recording is a temporary and ends at
  // once.
  const auto open = [&] { Recording(decks_.Resolve<DeckSummaryModels>()->Create({CampaignUnder(rules)})); };
  const auto lose = [&](std::vector<Deck> saved) {
    backend_.saved_decks["campaign"] = std::move(saved);
    Store("campaign", {"Vx", "Vx"});
    Store("deck_war", {"Wd", "Wdb"});
    ReceiveProfile();
    open();
  };
  // "Vxb" and "Vx" contain the unowned "x" and are passed over, which leaves "Wa" and "Wab" in
  // their saved order.
  lose({TabOf("Vxb"), TabOf("Wa"), TabOf("Wab"), TabOf("Vx"), TabOf("Vx")});
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Wa*", "Wab*"));
  // The repaired tabs count as unsaved and would hold off the next profile. Saving them lets the
  // second round start from what the backend says.
  const Recording save(service_->SaveDeck("campaign", 0));
  AcceptSave();
  // No saved deck is free of "x" now, so the tabs of "deck_war" are copied.
  lose({TabOf("Vx"), TabOf("Vx")});
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Wd*", "Wdb*")) << "It has begun like his usual one.";
}

// The deck equals the lent one card for card, but he owns both "V" and "a". Without an unowned
// card nothing shows that it was lent, so it is kept, although "Wd" lies among the saved decks.
TEST_F(DeckScreensTest, ADeckThatIsAllHisOwnStaysEvenIfABossLendsTheSame) {
  DeckConfig rules;
  rules.overrides[5] = DeckOverride{CardOverride{"V", 2}, {{"a", 3}}};
  backend_.saved_decks["campaign"] = {TabOf("Wd")};
  Store("campaign", {"Va"});
  ReceiveProfile();
  Recording(decks_.Resolve<DeckSummaryModels>()->Create({CampaignUnder(rules)}));
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Va"));
}

TEST_F(DeckScreensTest, TellWhatKeepsADeckFromFighting) {
  // The exclusion is written on "a" alone, yet both "a" and "d" are reported as rivals.
  AddCard({.id = "a", .faction = "Vharn", .points = 10, .deck_exclusions = {{"d"}}});
  AddCard({.id = "W", .faction = "Vharn", .points = 10});
  ReceiveProfile();
  const DeckConfig guests = {.faction = {"Vharn"}, .include_chars = {"b"}}, loyal = {.warlord_faction_only = true};
  // Each row gives a deck, its rules, the expected fault and the cards to blame, warlord first.
  // Faults of the whole deck name no card: "Wdbce" needs 5 of 4 slots, and "Wdb" costs 30 against
  // a limit of 29. "b" is let in by name though it is Grukk, and a lent "x" does not count as
  // unowned.
  const struct {
    const char* deck;
    DeckConfig rules;
    const char* fault;
    const char* unfit;
  } cases[] = {
      {"Wd", {}, "", ""},
      {"", {}, "DECK_FAULT_WARLORD", ""},
      {"Wdx", {}, "DECK_FAULT_NOT_OWNED", "x"},
      {"Wdf", {}, "DECK_FAULT_FALLEN", "f"},
      {"Wbc", guests, "DECK_FAULT_RULES", "c"},
      {"Wbd", loyal, "DECK_FAULT_RULES", "b"},
      {"Vce", {.faction = {"Vharn"}}, "DECK_FAULT_RULES", "Vce"},
      {"Wad", {}, "DECK_FAULT_RIVALS", "ad"},
      {"Wdbce", {}, "DECK_FAULT_SLOTS", ""},
      {"Wdb", {.points_limit = 29}, "DECK_FAULT_POINTS", ""},
      {"Wdx", {.global_override = DeckOverride{{}, {{"x", 3}}}}, "", ""},
  };
  campaigns_.progress.OnNext(
      std::make_shared<LiveEventCampaignSaveData>(LiveEventCampaignSaveData{.defeated_characters = {"f"}}));
  for (const auto& [deck, rules, fault, unfit] : cases) {
    SCOPED_TRACE(std::string(deck) + fault);
    Store("campaign", {deck});
    ReceiveProfile();
    const DeckPurpose purpose = {CampaignUnder(rules)};
    service_->SetCurrentLiveEvent(purpose.live_event);
    // Generic, because the summary and the editor have different tab types, which must agree on
    // the verdict.
    const auto expect = [&](const auto& tab) {
      EXPECT_EQ(tab.verdict.fault, fault);
      EXPECT_EQ(tab.verdict.unfit, Ids(unfit));
      EXPECT_EQ(tab.can_deploy, tab.verdict.MayFight());
    };
    // The recording lives until the end of the full expression, so the tab stays valid during the
    // call. Do not keep a reference to it beyond that.
    expect(*Recording(decks_.Resolve<DeckSummaryModels>()->Create(purpose)).values.at(0)->decks.at(0));
    expect(*Editor(Edit(purpose)).values.at(0)->decks.at(0));
  }
}

// The check covers both tabs: "b" is just in the second, but the first may not fight either until
// the defeated are cleared.
TEST_F(DeckScreensTest, DefeatedCardsKeepADeckFromFightingUntilTheyAreCleared) {
  campaigns_.progress.OnNext(
      std::make_shared<LiveEventCampaignSaveData>(LiveEventCampaignSaveData{.defeated_characters = {"b"}}));
  const Editor editor(Edit({CampaignWith({})}));
  const auto expect = [&](bool is_defeated) {
    for (const auto& tab : editor.values.back()->decks) {
      EXPECT_EQ(tab->show_clear_defeated, is_defeated);
      EXPECT_EQ(tab->can_deploy, !is_defeated);
    }
  };
  expect(true);
  EXPECT_TRUE(editor.values.back()->decks.at(1)->bodyguards.at(1)->is_defeated);
  editor.values.back()->on_clear_defeated();
  Pass();
  expect(false);
  // Both tabs are starred, also the first, which held no "b".
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("Wd*", "Wd*"));

  campaigns_.progress.OnNext(
      std::make_shared<LiveEventCampaignSaveData>(LiveEventCampaignSaveData{.defeated_characters = {"W"}}));
  Pass();
  expect(true);
  editor.values.back()->on_clear_defeated();
  EXPECT_THAT(TakeSaves(), IsEmpty()) << "It saves the current deck first, which is another one and unchanged.";
  // Clearing a defeated warlord empties the tab, so "d" goes with "W".
  EXPECT_THAT(TabsOf("campaign"), ElementsAre("*", "*"));
}

// The times are offsets from now in both directions: -10 to 10 is running, -10 to -5 is over and 5
// to 9 is still to come. A purpose without an event gets no boost at all.
TEST_F(DeckScreensTest, BoostTheKeywordsOfTheMissionsThatRun) {
  const auto mission = [&](const char* keyword, int start, int end) {
    LiveEvent event;
    event.active_start_time_offset = start;
    event.active_end_time_offset = end;
    event.mission = std::make_shared<const Mission>(Mission{.score_modifier_keywords = {keyword}});
    return event;
  };
  LiveEventsResponse events;
  events.live_events = {
      {"1", mission("beast", -10, 10)}, {"2", mission("over", -10, -5)}, {"3", mission("to come", 5, 9)}};
  repository.SetLiveEvents(events, false);
  const auto boosted = [&](const DeckPurpose& purpose) {
    return Recording(decks_.Resolve<DeckSummaryModels>()->Create(purpose)).values.at(0)->decks.at(0)->boosted_keywords;
  };
  EXPECT_THAT(boosted({CampaignWith({})}), ElementsAre("beast"));
  EXPECT_THAT(boosted({}), IsEmpty());
}

// The popup needs two settings: one that brings it in and one that enables it. With just the
// first, its stage is completed as skipped instead of being shown.
TEST_F(DeckScreensTest, TheTutorialSpeaksIfItMay) {
  const auto summary = [&] { return Recording(decks_.Resolve<DeckSummaryModels>()->Create({})).values.at(0); };
  EXPECT_FALSE(summary()->show_ftue);
  const std::string arrived = R"({"frontend":{"deckContentPopup":true}})";
  layers.SetOverrides({arrived});
  EXPECT_FALSE(summary()->show_ftue);
  EXPECT_THAT(tutorial_.completed, ElementsAre("DeckContentPopup skipped"));
  layers.SetOverrides({arrived, R"({"ftueConfig":{"popupsEnabled":{"deck":true}}})"});
  EXPECT_TRUE(summary()->show_ftue);
  // The fake tutorial merely notes the stage, so the later models have to know of the dismissal
  // without help from it.
  summary()->on_ftue_dismiss_clicked();
  EXPECT_THAT(tutorial_.completed, ElementsAre("DeckContentPopup skipped", "DeckContentPopup"));
  EXPECT_FALSE(summary()->show_ftue) << "It covers the way into the battle.";
}

// Closing the dialogs with Abort still sends the change. Nobody waits for that save, so its
// failure has to end up among the reported errors, and just once.
TEST_F(DeckScreensTest, TheEditorSavesHoweverItIsLeft) {
  decks_.Resolve<IDeckEditService>()->ShowEditDeckScreen({});
  service_->AddBodyguard("a", "deck_war", 0);
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  EXPECT_THAT(TakeSaves(), SizeIs(1));
  Last().Refuse("broken");
  Pass();
  EXPECT_THAT(errors.reports, SizeIs(1));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
