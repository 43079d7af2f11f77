/*
 * Shows lists of summaries through EventTiles on a small stage and counts how often each tile is
 * drawn. A tile takes its name from its model and adds to its counter, and Seen reports both for
 * the active children in their order. A tile drawn again without need thus differs from one that
 * was left alone.
 */
#include "engine/reactive/reactive.h"
#include "foundation/pools/memory_pool.h"
#include "frontend/events/list/event_summaries.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class Tile final : public ViewModelOf<std::string> {
 public:
  class Pool final : public CustomComponentMemoryPool<Tile> {};

  int times_drawn = 0;

 private:
  void OnModelChanged() override {
    // The name shows which model was drawn last, so a tile that took up another stream would give
    // itself away.
    Object().SetName(*Model());
    ++times_drawn;
  }
};

class EventTilesTest : public StageTest {
 protected:
  EventTilesTest() {
    install_ = [](Installation& game) {
      game.Components<Tile>();
      BindPool<Tile::Pool>(game, "items/Tile");
    };
    // The prefab behind the path "items/Tile" that the pool is bound to.
    Write("items/Tile.xml", "<object><Tile/></object>");
    Show("<object name='content'/>");
  }

  // Makes a new event object on each call, even for the same id. A test that wants an unchanged
  // event has to reuse the summary or its event.
  EventSummary<std::string> Summary(const std::string& id) const {
    LiveEvent event;
    event.id = id;
    return {std::make_shared<const LiveEvent>(event), std::nullopt, Return(std::make_shared<std::string>(id))};
  }
  void List(const std::vector<EventSummary<std::string>>& summaries) {
    tiles_.Show(*Object("content").GetContainer().Resolve<Tile::Pool>(), Object("content"), summaries);
    Client().Step();
  }
  // With how often each was drawn.
  std::vector<std::string> Seen() {
    std::vector<std::string> seen;
    for (const SceneObject* const tile : Object("content").Children()) {
      // Children that are switched off do not count as shown.
      if (tile->IsActive()) seen.push_back(Format("{0} {1}", tile->Name(), tile->GetComponent<Tile>()->times_drawn));
    }
    return seen;
  }

  EventTiles<std::string, Tile::Pool> tiles_;
};

TEST_F(EventTilesTest, WhatStaysIsNotDrawnAgainWhateverComesAndGoesAroundIt) {
  // Made once and reused, so "duels" keeps its event and stage below while its stream is another.
  // Its tile still reads "duels 1", so the new stream was not taken up.
  const auto smoke = Summary("smoke"), duels = Summary("duels"), night = Summary("night");
  List({smoke, duels});
  EXPECT_THAT(Seen(), ElementsAre("smoke 1", "duels 1"));
  // The streams are made anew each time.
  List({night, {duels.event, duels.stage_index, Return(std::make_shared<std::string>("again"))}, smoke});
  EXPECT_THAT(Seen(), ElementsAre("night 1", "duels 1", "smoke 1"));
  List({smoke});
  EXPECT_THAT(Seen(), ElementsAre("smoke 1"));
  List({});
  EXPECT_THAT(Seen(), ElementsAre());
}

TEST_F(EventTilesTest, AnEventThatHasChangedIsFollowedAnew) {
  const BehaviourSubject<Shared<std::string>> old(std::make_shared<std::string>("old"));
  EventSummary<std::string> summary = Summary("smoke");
  summary.models = old;
  List({summary});
  // The id is the same but the event object is new, so the tile has to let go of the old stream
  // and follow the new one.
  List({Summary("smoke")});
  EXPECT_FALSE(old.HasObservers());
  // Still a single tile: the changed event took the place of the old one and was not added beside
  // it.
  EXPECT_EQ(Seen().size(), 1U);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
