/*
 * Drags and scrolls a list with a PullToRefresh on it, counting how often it reports a pull and
 * reading how opaque its sign becomes. The constructor builds the scene and subscribes to Pulled;
 * PullsAfter then performs one drag and returns the count it caused.
 */
#include "ui/lists/pull_to_refresh.h"

#include "engine/controls/scroll_view.h"
#include "engine/reactive/reactive.h"
#include "engine/ui/canvas.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class PullToRefreshTest : public StageTest {
 protected:
  PullToRefreshTest() {
    install_ = [](Installation& game) { game.Components<PullToRefresh>(); };
    Show(R"(<image name="list" size="1000 1200">
              <ScrollView content="rows" horizontal="false" movement="Unrestricted"/><PullToRefresh indicator="sign"/>
              <object name="rows" anchor="top wide" height="2400"/>
              <object name="sign" anchor="top" size="100 100"><CanvasGroup/></object>
            </image>)");
    The<PullToRefresh>("list").Pulled().Subscribe([this] { ++pulls_; }).AddTo(subscriptions_);
  }

  // From where the list rests; a pixel is four units.
  int PullsAfter(float pixels) {
    // Speed and displacement from an earlier drag would otherwise count towards this one.
    The<ScrollView>("list").StopMovement();
    The<ScrollView>("list").SetContentPosition({});
    Client().Step();
    Client().Drag("list", {0, -pixels});
    Client().Step(3);
    // Hands over the count and zeroes it for the next call.
    return std::exchange(pulls_, 0);
  }

  int pulls_ = 0;
  Subscriptions subscriptions_;
};

TEST_F(PullToRefreshTest, OnlyAPullBeyondTheSignCounts) {
  EXPECT_EQ(PullsAfter(60), 1);
  // The sign is 100 units high: 26 pixels are 104 units, 24 only 96.
  EXPECT_EQ(PullsAfter(26), 1);
  EXPECT_EQ(PullsAfter(24), 0);
  EXPECT_EQ(PullsAfter(-60), 0);
}

TEST_F(PullToRefreshTest, TheSignComesInWithThePull) {
  // Alpha is the pull divided by the sign's height, kept within 0 and 1: 50 / 100 gives 0.5.
  // Positive distances scroll into the rows.
  for (const auto& [distance, alpha] : {std::pair(300, 0.f), {0, 0.f}, {-50, 0.5f}, {-400, 1.f}}) {
    The<ScrollView>("list").SetContentPosition({0, static_cast<float>(distance)});
    Client().Step();
    EXPECT_EQ(The<CanvasGroup>("sign").Alpha(), alpha);
  }
  // Even 400 units beyond the edge are no pull without a drag.
  EXPECT_EQ(pulls_, 0);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
