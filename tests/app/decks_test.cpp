/*
 * Checks which deck each kind of battle uses, by which rules, and when changes to it are saved. A
 * DeckPurpose selects the deck; the tests open the summary or the editor for it, change the deck
 * through the screen or the deck service, and compare what the game holds with what the backend
 * returns. Launching again in the middle of a test stands for a killed game, so only what was
 * saved before it survives. Several tests end in a real battle to show that the deck is accepted.
 */
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/views/view_model.h"
#include "frontend/cards/decks/deck_screen_models.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "game/state/game_state_repository.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class DecksTest : public GameTest {
 protected:
  DecksTest() { LaunchIntoMenu(); }

  IDeckService& Decks() { return client_->Get<IDeckService>(); }
  IDeckEditService& Screens() { return client_->Get<IDeckEditService>(); }

  void Await(const char* dialog) {
    client_->StepUntil([&] { return client_->IsShown(dialog); });
    client_->StepFor(1s);
  }
  // An empty purpose stands for the war deck.
  void Summarise(const DeckPurpose& purpose = {}) {
    Screens().ShowDeckSummary(purpose);
    Await("DeckSummary");
  }
  // What the editor shows.
  const EditDecksModel& Edit(const DeckPurpose& purpose = {}) {
    Screens().ShowEditDeckScreen(purpose);
    Await("EditDeck");
    return *client_->Find("EditDeck").FindBelow<ViewModelOf<EditDecksModel>>()->Model();
  }
  void Close(const char* dialog) {
    client_->Back();
    client_->StepUntil([&] { return !client_->IsShown(dialog); });
    client_->StepFor(1s);
  }

  Shared<const LiveEvent> Event(const char* id) {
    // Recording keeps what an observable sends, and at(0) needs a value to have come already on
    // subscribing. The id has to exist among the events, as the result of Find is used unchecked.
    const auto events = Recording(client_->Get<GameStateRepository>().LiveEvents()).values.at(0);
    return std::make_shared<const LiveEvent>(*events->live_events.Find(id));
  }

  // The index counts from 0 and ends up in the deck's id: 1 gives CAGE_GRUKK_BATTLE_1.
  DeckPurpose CageBattle(int index) {
    const auto cages = Recording(client_->Get<GameStateRepository>().TrainingCages()).values.at(0);
    return {
        .training_battle = {{"CAGE_GRUKK", index, cages->training_cages.Find("CAGE_GRUKK")->battles.at(index).decks}}};
  }

  // Reads what the running game holds, which can differ from the backend until a save has gone
  // through.
  std::vector<std::string> Bodyguards(const char* deck_id = DeckType::war) {
    return Recording(Decks().GetDeckObservable(deck_id)).values.at(0)->decks.at(0)->bodyguards;
  }
  // As the backend has them.
  std::vector<std::string> SavedBodyguards(const char* deck_id) {
    // Fetches the profile anew and steps the game until the answer is there, so each call costs a
    // request. A failed request leaves no value, and at(0) throws.
    const Recording profile(client_->Get<GameStateRepository>().FetchPlayerProfile());
    client_->StepUntil([&] { return profile.HasEnded(); });
    return profile.values.at(0)->decks.Find(deck_id)->decks.at(0).bodyguards;
  }

  // As the button does it that the loading screen offers after a while.
  void CancelSearch() {
    // Calls the button's callback directly, so a search can be cancelled before the button would
    // be offered.
    const Recording screen(client_->Get<ISceneLoader>().CreateLoadingScreenModel());
    screen.values.at(0)->on_cancel_clicked();
  }
};

TEST_F(DecksTest, EachBattleHasItsOwnDeckAndRules) {
  const auto friendly = *Recording(client_->Get<GameStateRepository>().FriendlyPvpConfig()).values.at(0);
  const struct {
    const char* deck_id;
    DeckPurpose purpose;
    int points, slots;
    // What belongs to the player, and what he is lent.
    bool may_choose_warlord;
    std::size_t lent;
  } cases[] = {
      {"campaign_duels", {Event("campaign_duels")}, 80, 7, true, 0},
      {"tamsic_embers", {Event("tamsic_embers")}, 166, 10, true, 0},
      {"road_salt_1", {Event("road_salt"), false, 0}, 111, 10, true, 0},
      {DeckType::friendly_pvp, {{}, true, {}, friendly}, 100, 9, true, 0},
      {"CAGE_GRUKK_BATTLE_1", CageBattle(1), 90, 8, false, 4},
      {DeckType::war, {}, 111, 10, true, 0},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.deck_id);
    const EditDecksModel& model = Edit(row.purpose);
    EXPECT_EQ(Decks().CurrentDeckId(), row.deck_id);
    EXPECT_EQ(model.max_deck_points, row.points);
    const EditDeckModel& tab = *model.decks.at(0);
    EXPECT_EQ(tab.deck_size_limit, row.slots);
    EXPECT_EQ(!tab.warlord_collection.empty(), row.may_choose_warlord);
    // A lent warlord shows in the empty collection above, lent bodyguards in their override mark.
    // The cage battle therefore expects no choice of warlord and 4 marked cards.
    EXPECT_EQ(std::ranges::count_if(tab.bodyguards, [](const auto& card) { return card->is_deck_override; }), row.lent);
    Close("EditDeck");
  }
}

TEST_F(DecksTest, ALentDeckCanFight) {
  Summarise(CageBattle(0));
  client_->Click("DeckSummary/deployButton");
  ReachBattle();
}

TEST_F(DecksTest, HisOwnDeckOutlivesTheBossWhoseDeckIsLent) {
  const char* const id = "campaign_smoke";
  const std::vector<std::string> own = Bodyguards(id);
  const DeckPurpose boss = {Event(id)};
  Summarise(boss);
  EXPECT_TRUE(Shows("Marshal Teodric"));
  Close("DeckSummary");
  LaunchIntoMenu();
  EXPECT_EQ(Bodyguards(id), own) << "He has only looked at it.";

  Summarise(boss);
  {
    // The delayed answer keeps the game searching, so it can be killed while the lent deck is in
    // the place of the player's own. The fault lasts as long as this subscription, until the end
    // of the block.
    const Subscription fault = SwitchOn({.kind = Fault::Slow, .path = "/live-events/v3/", .delay = 1h});
    client_->Click("DeckSummary/deployButton");
    // Deploying stores the lent deck under the same id, so a difference from his own shows that
    // the exchange has reached the backend.
    client_->StepUntil([&] { return SavedBodyguards(id) != own; });
    LaunchIntoMenu();
  }
  // Putting the old deck back is a request of its own after the launch, hence the wait.
  client_->StepUntil([&] { return SavedBodyguards(id) == own; });
  EXPECT_EQ(Bodyguards(id), own) << "The game was killed while the battle was looked for.";

  Summarise(boss);
  client_->Click("DeckSummary/deployButton");
  ReachBattle();
  client_->StepUntil([&] { return SavedBodyguards(id) == own; });
}

TEST_F(DecksTest, WhoHasFallenMustGoBeforeTheNextBattle) {
  Edit({Event("campaign_night")});
  EXPECT_FALSE(client_->IsUsable("EditDeck/deployButton"));
  client_->Click("EditDeck/clearDefeatedButton");
  client_->StepFor(1s);
  client_->Click("EditDeck/deployButton");
  ReachBattle();
}

TEST_F(DecksTest, WhatWasBuiltOutlivesTheGame) {
  const std::vector<std::string> before = Bodyguards();
  const std::string added = Edit().decks.at(0)->bodyguard_collection.at(0)->id;
  Decks().AddBodyguard(added, "", -1);
  client_->StepFor(1s);
  // The editor is still open here, and the added card is lost with the game. Below, the same card
  // is added and the editor closed first, which saves it: the deck is one longer after the launch.
  LaunchIntoMenu();
  EXPECT_EQ(Bodyguards(), before) << "The game was killed in the middle of it.";

  Edit();
  Decks().AddBodyguard(added, "", -1);
  Close("EditDeck");
  LaunchIntoMenu();
  EXPECT_EQ(Bodyguards().size(), before.size() + 1);
}

TEST_F(DecksTest, AFailedSaveIsToldOnceAndMadeUpForLater) {
  const std::string added = Edit().decks.at(0)->bodyguard_collection.at(0)->id;
  Decks().AddBodyguard(added, "", -1);
  {
    // Only the save made on leaving the editor is refused; the fault ends with the block, so the
    // later one can succeed.
    const Subscription fault = SwitchOn({.kind = Fault::Refused, .path = "/decks/"});
    client_->Click("EditDeck/dismissButton");
    client_->StepFor(3s);
  }
  const std::vector<std::string> errors = client_->TakeErrors();
  EXPECT_EQ(
      std::ranges::count_if(errors, [](const auto& text) { return text.find("::RequestException") != text.npos; }), 1);
  client_->Click("Continue");
  client_->StepFor(1s);
  // Nothing is added this time. Opening and closing the editor is enough to save the card left
  // over from the failed attempt.
  Edit();
  Close("EditDeck");
  LaunchIntoMenu();
  EXPECT_EQ(Bodyguards().back(), added);
}

TEST_F(DecksTest, ABattleCanBeCancelledAtAnyMoment) {
  // Frames run 0, 1, 2, 3, 4, 5, 6, 18, 30, 42, 54: each single frame at the start, where the
  // steps of the search follow closely, then wider gaps.
  for (int frames = 0; frames < 60; frames += frames < 6 ? 1 : 12) {
    SCOPED_TRACE(frames);
    Summarise();
    client_->Click("DeckSummary/deployButton");
    client_->Step(frames);
    CancelSearch();
    client_->StepFor(500ms);
    Reach("To war");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
