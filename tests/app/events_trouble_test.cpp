/*
 * Puts the client through failing requests, malformed events, ended offers and a wall clock that
 * jumps, and checks that the menu stays usable and that nothing is counted twice.
 * EventsTroubleTest gives access to the event state and the saves. EventRequestsTest builds on it
 * with a list of acts, each of which pairs a request with a number that the act should raise by
 * one. Every act is sent twice in quick succession under a fault, and once more in the same way if
 * nothing came of it.
 */
#include <algorithm>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "engine/loop/clock.h"
#include "engine/records/json.h"
#include "frontend/events/battlepass/battlepass_screens.h"
#include "frontend/events/campaigns/campaign_screens.h"
#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/events/seasons/season_tiles.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// Whatever goes wrong with the events, the player can go on, is paid once and pays once.
class EventsTroubleTest : public GameTest {
 protected:
  void Enter(GameOptions options = {}) {
    options.config_overrides.documents.push_back(R"({"frontend":{"isFocusStoreEnabled":false}})");
    LaunchIntoMenu(std::move(options));
    client_->StepFor(2s);
    CloseDialogs();
  }
  void CloseDialogs() {
    // Skips the animations and hides all dialogs at once, so that the next step does not depend on
    // which of them were open.
    client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
    client_->StepFor(300ms);
  }
  LiveEventState& State() const { return client_->Get<LiveEventState>(); }
  const LiveEventSaveData& SaveOf(const std::string& id) const {
    // Stands in for an id without a save, so that the returned reference stays valid after the
    // call. It has no mission, campaign or battlepass, so callers that reach into one of these
    // need an id whose save has it.
    static const LiveEventSaveData none;
    const LiveEventSaveData* const save = Profile()->live_events.Find(id);
    return save ? *save : none;
  }
  bool IsListed(const std::string& id) const {
    // Needs a response to have arrived already, since the present value is taken without a check.
    const LiveEventList events = *PresentValue(State().GetLiveEventResponse());
    return std::ranges::count(events, id, [](const auto& event) { return event->id; }) > 0;
  }
};

class EventRequestsTest : public EventsTroubleTest, public testing::WithParamInterface<Fault::Kind> {
 protected:
  // One request that the player can make. The path picks the requests that the fault applies to
  // and also names the act in failure messages.
  struct Act {
    const char* path;
    std::function<Observable<Unit>(LiveEventRequests& requests)> send;
    // What it changes by one, but by more if it counts twice.
    std::function<int()> count;
  };
  std::vector<Act> Acts() const;

  // All that the player reads of it.
  int DismissErrors() {
    int errors = 0;
    // Errors may come one after another, so each is dismissed and given a second to make way for
    // the next. The number tells the test how often the player was bothered.
    for (; client_->IsShown("error/dismissButton"); ++errors) {
      client_->Click("error/dismissButton");
      client_->StepFor(1s);
    }
    return errors;
  }
  // As an impatient player does.
  void PressTwice(const Act& act) {
    // The second request is sent three steps after the first, while the first may still be under
    // way. It has to end without a value, and both together may show one error at most.
    const Recording first(act.send(client_->Get<LiveEventRequests>()));
    client_->Step(3);
    const Recording second(act.send(client_->Get<LiveEventRequests>()));
    int errors = 0;
    const auto has_ended = [&] {
      // Dismissing is part of the condition, so that errors are closed and counted while the
      // requests are still running, not only at the end.
      errors += DismissErrors();
      return first.HasEnded() && second.HasEnded();
    };
    client_->StepUntil(has_ended, 2min);
    EXPECT_LE(errors, 1);
    EXPECT_TRUE(second.values.empty());
    client_->StepFor(1s);
    CloseDialogs();
    client_->Step(25, 500ms);  // until the next can be asked for, whatever is shown
    CloseDialogs();
  }
};

// Where no number grows by one of its own accord, the state is turned into 0 or 1: strikes that
// are back at zero, a campaign that was joined, an event that is no longer listed. That way one
// comparison with before + 1 fits all acts.
std::vector<EventRequestsTest::Act> EventRequestsTest::Acts() const {
  return {
      {"/mission_volleys/claim", [](auto& requests) { return requests.ClaimPrize("mission_volleys"); },
       [this] { return SaveOf("mission_volleys").mission->last_tier_claimed; }},
      {"/claim-milestone", [](auto& requests) { return requests.ClaimMilestonePrizes("campaign_smoke", {}); },
       [this] { return SaveOf("campaign_smoke").campaign->milestone_prizes_claimed > 1 ? 1 : 0; }},
      {"/claim-battlepass",
       [](auto& requests) {
         return requests.ClaimBattlepassPrizes("pass_embers", {.tier_index = 2, .reward_track_id = "free"});
       },
       [this] {
         // Counts the entries collected under key 0 of the free track. Missing keys give an empty
         // list and so a count of 0.
         const auto& levels = SaveOf("pass_embers").battlepass->prizes_collected.ValueOr("free", {});
         return static_cast<int>(levels.ValueOr(0, {}).size());
       }},
      {"/reset-strikes", [](auto& requests) { return requests.ResetStrikes("campaign_duels", {}); },
       [this] { return SaveOf("campaign_duels").campaign->num_strikes == 0 ? 1 : 0; }},
      {"/enter", [](auto& requests) { return requests.JoinCampaign("campaign_hum", {}); },
       [this] { return SaveOf("campaign_hum").campaign ? 1 : 0; }},
      {"/dismiss", [](auto& requests) { return requests.DismissLiveEvent("campaign_gate"); },
       [this] { return IsListed("campaign_gate") ? 0 : 1; }},
  };
}

TEST_P(EventRequestsTest, CountsOnceAndCanBeTriedAgain) {
  Enter();
  for (const char* const failure : {"RequestException", "JsonError"}) client_->Tolerate(failure);
  for (int i = 0; i < 3; ++i) Server().Take(Shortcut::GiveVictories);
  client_->StepFor(2s);
  CloseDialogs();
  for (const Act& act : Acts()) {
    SCOPED_TRACE(act.path);
    const int before = act.count();
    {
      // The fault strikes one request. Its scope ends before the next attempt, which is meant to
      // meet a working server.
      const Subscription fault = SwitchOn({.kind = GetParam(), .path = act.path, .times = 1});
      PressTwice(act);
    }
    // Some faults may strike after the server has already counted the act. From a count of 0, the
    // first round leaves either 1, and nothing more is sent, or 0, and the second round has to
    // make it 1. A result of 2 would mean that it was paid twice.
    if (act.count() == before) PressTwice(act);
    EXPECT_EQ(act.count(), before + 1);
  }
}

// Events that no sound backend would send, all of them running.
constexpr const char* strange_events[] = {
    "{}",
    R"("campaign":{})",
    R"("campaign":{"maxEnergy":1000000,"startingEnergy":1000000,"maxStrikes":1000000,"energyRechargeTime":-1,
        "milestonePrizes":[],"entryCost":{},"decks":{},"matchmaking":{},"prizes":[{}],"hasClanLeaderboard":true})",
    R"("campaign":{"maxEnergy":-5,"startingEnergy":-5,"energyRechargeMethod":"daily","milestonePrizes":[{},{}],
        "upsellPack":"NONE","upsellStarterPack":"NONE","gameplayModifiers":["NONE"],"scoringTemplate":"none"})",
    R"("mission":{})",
    R"("mission":{"rewards":[{},{"Target":-3}],"scoreModifierKeywords":["",""]})",
    R"("exploration":{})",
    R"("exploration":{"stages":[{},{"requiresPreviousStageCompletion":true,"campaign":{}}]})",
    R"("season":{})",
    R"("season":{"arenas":[{},{"unlockValue":-3,"stages":[{},{"unlockRewards":[{}]}]}],"leaderboardPrizes":[{}]})",
    R"("season":{"isTamsic":true,"arenas":[{"stages":[{}]}],"trophyResetMultiplier":-1})",
    R"("battlepass":{})",
    R"("battlepass":{"tierPointRequirements":[0],"rewardTracks":[{},{"levels":[{},{"tiers":[{},{}]}]}],"treasury":{}})",
    R"("battlepass":{"tiersPerLevel":-1,"levelUnlockInterval":-1,"tierPointRequirements":[9,3,3],
        "rewardTracks":[{"levels":[{"tiers":[{},{},{},{}]}]},{}],"treasury":{"pointsPerTier":0,"numTiers":1000000}})",
};

// Wraps a fragment from the list above in a response with a single event "e", whose offsets start
// before now and end after it, so that it is running. The fragments are members without outer
// braces, except "{}", which is used as the whole response and lists no event. Doubled braces in
// the format come out as single ones.
LiveEventsResponse Only(const std::string& event) {
  const std::string term =
      R"("startTimeOffset":-9,"activeStartTimeOffset":-9,"activeEndTimeOffset":99,"endTimeOffset":999)";
  return FromJsonText<LiveEventsResponse>(
      event == "{}" ? event : Format(R"({{"liveEvents":{{"e":{{"id":"e",{0},{1}}}}}}})", term, event));
}

TEST_F(EventsTroubleTest, NoEventKeepsThePlayerOut) {
  Enter();
  client_->Tolerate("Unknown");
  SeasonTiles& tiles = client_->Get<SeasonTiles>();
  for (const char* const event : strange_events) {
    SCOPED_TRACE(event);
    // Goes straight into the repository and past the server, which would not send such events.
    client_->Get<GameStateRepository>().SetLiveEvents(Only(event), /*future=*/false);
    client_->Click("tabs/LiveEventScreen");
    client_->StepFor(1s);
    // Makes sure that the event has really reached the list. Otherwise the steps below would pass
    // without having tested it.
    ASSERT_EQ(IsListed("e"), std::string_view(event) != "{}");
    const LiveEventList events = *PresentValue(State().GetLiveEventResponse());
    for (const Shared<const LiveEvent>& listed : events) {
      // Opens the campaign without a stage and with stages 0 and 1, whether or not the event has
      // such stages.
      for (const std::optional<int> stage : {std::optional<int>(), std::optional(0), std::optional(1)}) {
        client_->Get<CampaignScreens>().ShowCampaignScreen(listed, {}, stage);
        client_->StepFor(300ms);
        CloseDialogs();
      }
    }
    client_->Get<BattlepassScreens>().ShowBattlepassScreen();
    client_->StepFor(500ms);
    CloseDialogs();
    client_->Click("tabs/MainBattleControl");
    client_->StepFor(1s);
    for (const auto& tile : {tiles.CreateRankedSummaryModel(), tiles.CreateTamsicSummaryModel()}) {
      // A tile may have no value yet, a value without a model, or a model that cannot be clicked.
      // Only what passes all three checks is opened.
      if (const auto model = PresentValue(tile); model && *model && (*model)->on_season_clicked) {
        (*model)->on_season_clicked();
        client_->StepFor(500ms);
        CloseDialogs();
        // Whoever opens it has the events fetched anew.
        client_->StepUntil([&] { return !IsListed("e"); }, 30s);
      }
    }
    // The way back to the main page has to work after each of the events, not only after the last.
    EXPECT_TRUE(Shows("To war"));
  }
}

TEST_F(EventsTroubleTest, AnOfferCanStillBeReadWhenItsPassIsOver) {
  // Launches directly, because Enter closes all dialogs and would take away the popup that this
  // test waits for.
  LaunchIntoMenu({.player = LocalPlayers::clanless});
  client_->StepUntil([&] { return client_->IsShown("BattlepassUpsellPopup"); }, 30s);
  client_->StepFor(1s);
  Server().Take(Shortcut::EndEvents);
  State().UpdateLiveEvents();
  // Once the client has learned of the end, the purchase is no longer possible, but the popup
  // stays open and its text can be read.
  client_->StepUntil([&] { return !client_->IsUsable("BattlepassUpsellPopup/purchaseButton"); }, 30s);
  EXPECT_TRUE(Shows("Path of Embers"));
}

// The device may have slept, too.
TEST_F(EventsTroubleTest, WhatHasEndedIsOverWhateverTheClockWas) {
  Enter();
  client_->Click("tabs/LiveEventScreen");
  client_->StepFor(1s);
  ASSERT_TRUE(Shows("Continue"));
  const Instant now = client_->Get<Clock>().Now();
  // Five days later the event is over for the client, though the server's world was not changed.
  // With the old time restored and the focus regained, the event has to come back.
  client_->SetWallClock(now + 5 * 24h);
  client_->StepFor(5s);
  EXPECT_FALSE(Shows("Continue"));
  client_->SetWallClock(now);
  client_->SetFocused(false);
  client_->SetFocused(true);
  client_->StepUntil([&] { return Shows("Continue"); }, 30s);
  EXPECT_TRUE(Shows("Continue"));
}

// The test runs once for each kind listed here, with all acts and a newly launched game. A new
// kind of fault is not covered until it is added.
INSTANTIATE_TEST_SUITE_P(Faults, EventRequestsTest,
                         testing::Values(Fault::Slow, Fault::LateAnswer, Fault::Refused, Fault::Error, Fault::CutOff,
                                         Fault::Nonsense));

}  // namespace
}  // namespace OrvikGames::Tamsic
