/*
 * Checks how the row of three slots rearranges itself when a card in it is asked to make way, and
 * which slots accept a card. The real service is resolved from a container that is given only a
 * log and the deployment services, so no scene is involved. Each test drives the service directly,
 * then compares the rows it published and the messages it logged.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/container/bindings.h"
#include "engine/text/format.h"
#include "frontend/battle/deployment/i_card_selection_service.h"
#include "frontend/battle/deployment/install.h"
#include "support/log_book.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using Slots = ICardSelectionService::Slots;
using enum ShuffleDirection;

class CardSelectionRulesTest : public testing::Test {
 protected:
  static Bindings MakeBindings(LogBook& log) {
    Bindings bindings;
    bindings.Instance<IGameLogger*>(&log);
    InstallDeploymentServices(bindings);
    return bindings;
  }

  // The order of these members matters: the container's bindings point to the log, the service
  // comes from the container, and the recording subscribes to the service.
  LogBook log_;
  Container container_{MakeBindings(log_)};
  ICardSelectionService& rules_ = *container_.Resolve<ICardSelectionService>();
  Recording<Slots> deployed_{rules_.DeployedCards()};
};

TEST_F(CardSelectionRulesTest, ACardMakesWayWhereThereIsRoom) {
  constexpr int warlord = 9;
  struct Case {
    Slots before;
    ShuffleRequest request;
    Slots after;
    bool is_stuck = false;
  };
  // With the row full, slot 0 going left pushes all cards round by one, so 5, 6, 4 becomes 4, 5,
  // 6, unless the warlord holds the middle.
  const Case cases[] = {
      {{5, -1, -1}, {0, Left}, {-1, 5, -1}},
      {{5, 6, -1}, {0, Left}, {-1, 5, 6}},
      {{5, warlord, -1}, {0, Right}, {-1, warlord, 5}},
      {{5, warlord, 4}, {0, Left}, {5, warlord, 4}, true},
      {{5, 6, 4}, {0, Left}, {4, 5, 6}},
      {{-1, 6, -1}, {1, None}, {6, -1, -1}},
      {{-1, 6, -1}, {1, Left}, {6, -1, -1}},
      {{-1, 6, -1}, {1, Right}, {-1, -1, 6}},
      {{5, 6, -1}, {1, Left}, {5, -1, 6}},
      {{-1, 6, 5}, {1, Right}, {6, -1, 5}},
      {{5, 6, 4}, {1, Right}, {5, 6, 4}, true},
      {{-1, warlord, -1}, {1, Right}, {-1, warlord, -1}},
      {{-1, -1, 5}, {2, Right}, {-1, 5, -1}},
      {{-1, 6, 5}, {2, Right}, {6, 5, -1}},
      {{-1, warlord, 5}, {2, Right}, {5, warlord, -1}},
      {{4, warlord, 5}, {2, Right}, {4, warlord, 5}, true},
      // Away from the middle, the warlord is moved like any other card.
      {{warlord, 2, 4}, {2, Right}, {2, 4, warlord}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(testing::PrintToString(each.before) + Format(" at {0}", each.request.slot_index));
    rules_.Reset(each.before, warlord);
    // Drops the row published by the reset, so that exactly one row per shuffle is expected, even
    // when nothing could move.
    deployed_.values.clear();
    EXPECT_TRUE(rules_.Shuffle(each.request));
    EXPECT_THAT(deployed_.values, testing::ElementsAre(each.after));
    EXPECT_EQ(log_.Take().size(), each.is_stuck);
  }
}

TEST_F(CardSelectionRulesTest, OnlyAFreeSlotTakesACard) {
  EXPECT_TRUE(rules_.AssignCardToSlot(1, 7));
  EXPECT_FALSE(rules_.AssignCardToSlot(1, 4));
  EXPECT_THAT(log_.Take(),
              testing::ElementsAre("Unable to assign card to slot 1 as it isn't empty (contains card #7)."));
  EXPECT_FALSE(rules_.Shuffle({0, Right}));
  EXPECT_THAT(log_.Take(), testing::ElementsAre("Expect 1 or more results", "Tried to shuffle empty slot, ignoring"));
  // The first row was recorded on subscribing in the fixture; the refused assignment and the
  // refused shuffle publish nothing.
  EXPECT_THAT(deployed_.values, testing::ElementsAre(Slots{-1, -1, -1}, Slots{-1, 7, -1}));

  rules_.Reset({}, 0);
  EXPECT_TRUE(rules_.AssignCardToSlot(2, 3));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
