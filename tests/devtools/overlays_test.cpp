/*
 * Tests the two overlays that stay on screen after the menu is closed: the log lines and the graph
 * of frame times. Switch turns an overlay on or off through the menu, and the tests then look at
 * labels, texts and single pixels.
 */
#include "engine/log/log.h"
#include "engine/ui/canvas.h"

#include "devtools_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class OverlaysTest : public DevtoolsTest {
 protected:
  // The same call switches on and off. The menu is closed again since it would cover the game, and
  // the ten frames give the overlay time to come or go.
  void Switch(const char* overlay) {
    PressF12();
    Click("+##Overlay");
    Click(overlay);
    PressF12();
    Client().Step(10);
  }
};

TEST_F(OverlaysTest, TheLogKeepsTheNewestLinesWithTheLastOnTop) {
  Begin();
  Switch("Debug Log Overlay");
  for (int line = 0; line <= 250; ++line) Log::InfoFormat("line {0}", line);
  Client().Step(2);
  EXPECT_FALSE(Find("line 0"));
  EXPECT_GT(Find("line 250").value().Centre().y, Find("line 1").value().Centre().y);
  Switch("Debug Log Overlay");
  EXPECT_FALSE(Find("line 250"));
  EXPECT_FALSE(Get<Scenes>().Find("DebugLogOverlay"));
}

TEST_F(OverlaysTest, FramesAreMeasuredAndThePointerGoesThroughTheGraph) {
  Begin();
  Client().SetWindowSize({540, 960});
  Switch("Performance Overlay");
  // The rate is that of the latest frame and no average: 1 / 0.008 s is 125, and one frame of 60
  // ms brings it to 1 / 0.06 s, or 16.67.
  Client().Step(2, 8ms);
  EXPECT_EQ(Client().TextOf("fpsText"), "125.00 fps");
  Client().Step(1, 60ms);
  EXPECT_EQ(Client().TextOf("fpsText"), "16.67 fps");
  EXPECT_THAT(Client().TextOf("longestText"), testing::StartsWith("60.0 ms"));

  // The newest frame stands at the right edge, as high as the graph.
  const Rect& room = Object("performance/graph").GetRect();
  const Canvas& canvas = *Object("performance").GetComponent<Canvas>();
  const auto colour = [&](Vec2 share) {
    const Vec2 place = *canvas.WorldToScreen(Object("performance/graph").LocalToWorld(Vec3(room.At(share))));
    return Client().PixelAt(static_cast<int>(place.x), static_cast<int>(place.y));
  };
  const auto is_white = [](Pixel pixel) { return pixel.blue > 150; };
  // The 60 ms frame is the longest, so its bar is white at half height. The short frames to its
  // left do not reach that far.
  EXPECT_TRUE(is_white(colour({0.997f, 0.5f})));
  EXPECT_FALSE(is_white(colour({0.95f, 0.5f})));
  Client().ClickAt(Client().PlaceOf("performance/graph"));
  EXPECT_EQ(diary_.Take(), "game canvas");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
