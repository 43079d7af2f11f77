/*
 * Season services run on an announced season, while the player's progress, the boards and the
 * passing of time are up to the test. The constructor binds the fakes, switches the features on
 * and fills the repository, so a test mainly has to call Hold with its arenas. The services come
 * from seasons_, a container built on house_, where the fakes are bound.
 */
#pragma once

#include <string>

#include "api/records/card_data.h"
#include "api/records/leaderboards.h"
#include "api/records/store.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/seasons/season_ladders.h"
#include "frontend/events/seasons/season_screen_model.h"
#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/events/seasons/season_tiles.h"
#include "frontend/events/state/event_state_fixture.h"
#include "support/fake_clans.h"
#include "support/fake_collection.h"
#include "support/fake_deck_edit.h"
#include "support/fake_dialogs.h"
#include "support/fake_store.h"

namespace OrvikGames::Tamsic {

// A season of three arenas, which begins in an hour, ends an hour later, and expires after another one.
class SeasonTest : public EventStateTest {
 protected:
  // The items of a JSON list without its brackets, which Hold adds. Stages lie between the value
  // of their arena and that of the next: 250, 500 and 750 in Pit, before Bog at 1000.
  static constexpr char arenas[] = R"(
      {"title":"Pit","unlockValue":0,"stages":[{"unlockValue":250,"unlockRewards":[{"type":"Currency","id":"GM"}]},
                                               {"unlockValue":500},{"unlockValue":750}]},
      {"title":"Bog","unlockValue":1000,"stages":[{"unlockValue":1250},{"unlockValue":1500},{"unlockValue":1750}]},
      {"title":"Keep","unlockValue":2000,"stages":[{"unlockValue":2250}]})";

  SeasonTest() {
    Bind<IClansService>(clans_);
    Bind<ICollectionService>(collection_);
    Bind<IDeckEditService>(deck_edit_);
    Bind<IDialogService>(dialogs_);
    Bind<IStoreService>(store_);
    layers.SetOverrides({R"({"liveEvents":{"seasons":{"isEnabled":true},"tamsicRanked":{"isEnabled":true}}})"});
    CardData cards;
    // PlayWith gives rank 5 unless told otherwise, which just meets this one and falls short of
    // the 8 below.
    cards.consts.seasons_unlock_rank = 5;
    cards.consts.tamsic_unlock_rank = 8;
    cards.ranks.resize(1);
    repository.SetCardData(std::make_shared<CardData>(cards));
    repository.SetStoreItems(FromJsonText<Shared<const StoreItemsResponse>>(R"({"storeItems":{"a":{}}})"));
    // A board for another event: standings are there, but "s" is not among them.
    Rank(R"("x":{})");
    PlayWith("null");
    State();
  }

  void Hold(const std::string& arenas_of_it, const std::string& more = R"("isTamsic":false)") {
    // Doubled braces in the pattern stand for single ones; the inserted texts are written
    // normally. A comma precedes the last insertion, so more needs at least one member. Offsets
    // are in seconds, 3600 being one hour.
    Announce(Format(R"("s":{{"id":"s","activeStartTimeOffset":3600,"activeEndTimeOffset":7200,"endTimeOffset":10800,
                             "season":{{"arenas":[{0}],{1}}}}})",
                    arenas_of_it, more));
    // Drops the requests made so far, so a test finds just those it causes itself.
    TakeRequests();
  }
  // What the player has done in the season, and his rank.
  void PlayWith(const std::string& save, int rank = 5) {
    // save is the JSON of the season's progress, "null" if there is none. The profile is replaced
    // as a whole, so progress from an earlier call is not kept.
    const auto profile = ProfileWith(Format(R"("rank":{0},"liveEvents":{{"s":{{"season":{1}}}}})", rank, save));
    profile->id = "me";
    repository.SetPlayerProfile(profile);
  }
  // What was asked for last comes to nothing, and the player reads why.
  void Refuse() {
    // The refusal is expected, so errors are silenced before it and their reports cleared at the
    // end. After a second Last() is asked for again, and that request is answered with a profile.
    errors.is_silent = true;
    Last().Refuse("nothing_to_claim");
    Pass(1s);
    Last().Answer(ProfileText());
    Pass(10s);
    errors.reports.clear();
  }
  // Members of the object that lists the boards by the ids of their events.
  void Rank(const std::string& boards) {
    repository.SetLiveEventLeaderboards(
        FromJsonText<Shared<const LiveEventsLeaderboardResponse>>(R"({"leaderboards":{)" + boards + "}}"));
  }

  FakeDeckEdit deck_edit_;
  FakeClans clans_;
  FakeCollection collection_;
  FakeDialogs dialogs_;
  FakeStore store_;
  // Declared after the fakes and therefore destroyed before them, so its services do not outlive
  // what they were given.
  Container seasons_{house_, Rooms()};

 private:
  static Bindings Rooms() {
    Bindings rooms;
    rooms.Single<ArenaScreens>();
    rooms.Single<EventBoards>();
    rooms.Single<EventRewards>();
    rooms.Single<EventRules>();
    rooms.Single<SeasonLadders>();
    rooms.Single<SeasonTiles>();
    return rooms;
  }
};

}  // namespace OrvikGames::Tamsic
