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
    const auto events = Recording(client_->Get<GameStateRepository>().LiveEvents()).values.at(0);
    return std::make_shared<const LiveEvent>(*events->live_events.Find(id));
  }

  DeckPurpose CageBattle() {
    const auto cages = Recording(client_->Get<GameStateRepository>().TrainingCages()).values.at(0);
    return {.training_battle = {{"CAGE_GRUKK", 0, cages->training_cages.Find("CAGE_GRUKK")->battles.at(0).decks}}};
  }

  std::vector<std::string> Bodyguards() {
    return Recording(Decks().GetDeckObservable(DeckType::war)).values.at(0)->decks.at(0)->bodyguards;
  }

  // As the button does it that the loading screen offers after a while.
  void CancelSearch() {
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
      {"CAGE_GRUKK_BATTLE_0", CageBattle(), 111, 10, false, 3},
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
    EXPECT_EQ(std::ranges::count_if(tab.bodyguards, [](const auto& card) { return card->is_deck_override; }), row.lent);
    Close("EditDeck");
  }
}

TEST_F(DecksTest, ALentDeckCanFight) {
  Summarise(CageBattle());
  client_->Click("DeckSummary/deployButton");
  ReachBattle();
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
    const Subscription fault = SwitchOn({.kind = Fault::Refused, .path = "/decks/"});
    client_->Click("EditDeck/dismissButton");
    client_->StepFor(3s);
  }
  const std::vector<std::string> errors = client_->TakeErrors();
  EXPECT_EQ(
      std::ranges::count_if(errors, [](const auto& text) { return text.find("::RequestException") != text.npos; }), 1);
  client_->Click("Continue");
  client_->StepFor(1s);
  Edit();
  Close("EditDeck");
  LaunchIntoMenu();
  EXPECT_EQ(Bodyguards().back(), added);
}

TEST_F(DecksTest, ABattleCanBeCancelledAtAnyMoment) {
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
