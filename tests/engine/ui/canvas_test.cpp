/*
 * Holds drawing and pointer hits to the same rules: sorting, groups, masks and cameras must agree
 * on what lies at a point. Most tests show some markup, change one thing at a time and compare the
 * pair of pixel and object name that Middle returns. The window is 270 x 480 pixels for 1080 x
 * 1920 canvas units, so four units make one pixel, and y counts upwards from the lower edge.
 */
#include "engine/ui/canvas.h"

#include "engine/ui/camera.h"
#include "engine/ui/canvases.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Pixel black = Pixel::Of(0, 0, 0), red = Pixel::Of(255, 0, 0), green = Pixel::Of(0, 255, 0);

class CanvasTest : public StageTest {
 protected:
  // What is seen and what is hit in the middle of the screen.
  std::pair<Pixel, std::string> Middle() {
    // The step must come first, so that the picture and the hit both reflect what the test has
    // just changed.
    Client().Step();
    const SceneObject* const hit = Get<Input>().HitAt({135, 240});
    // An empty name stands for no hit, so a test can expect that nothing is there.
    return {Client().PixelAt(135, 240), hit ? hit->Name() : ""};
  }
  static std::pair<Pixel, std::string> Is(Pixel seen, std::string hit) { return {seen, std::move(hit)}; }
};

TEST_F(CanvasTest, HasAtLeastTheDesignSizeOnAnyScreen) {
  Show("<image name='corner' anchor='top right'/>");
  // The smaller ratio of screen to design size decides. For 960 x 480 these are 960/1080 and
  // 480/1920, so the factor is 0.25 and the canvas becomes 3840 x 1920, wider than designed but
  // never lower.
  const std::pair<Vec2, Vec2> cases[] = {
      {{540, 960}, {1080, 1920}}, {{540, 1200}, {1080, 2400}}, {{960, 480}, {3840, 1920}}};
  for (const auto& [screen, size] : cases) {
    Client().SetWindowSize(screen);
    EXPECT_EQ(Object("canvas").GetRect().size, size);
    EXPECT_THAT(Object("corner").WorldCorners()[2].Flat(), IsNear(screen));
    EXPECT_EQ(The<Canvas>("canvas").ScaleFactor(), screen.x / size.x);
  }
}

TEST_F(CanvasTest, DrawsAndHitsBySortingOrderThenBySiblings) {
  Show(R"(<object name="menu"><Canvas/><image name="red" kind="Solid" colour="#FF0000"/></object>
          <image name="green" kind="Solid" colour="#00FF00"/>)");
  EXPECT_EQ(Middle(), Is(green, "green"));
  // With equal sorting orders the later sibling lies on top; at index 0 green comes before menu,
  // so red covers it.
  Object("green").SetSiblingIndex(0);
  EXPECT_EQ(Middle(), Is(red, "red"));
  The<Canvas>("menu").SetSortingOrder(-1);
  EXPECT_EQ(Middle(), Is(green, "green"));
  // The inner canvas is sorted against the one around it and not within it: at -1 menu now lies
  // above canvas at -2, although it is its child.
  The<Canvas>("canvas").SetSortingOrder(-2);
  EXPECT_EQ(Middle(), Is(red, "red"));
  // Switching off the component takes away the picture and the hits, while the objects below it
  // stay active.
  The<Canvas>("menu").SetEnabled(false);
  EXPECT_EQ(Middle(), Is(green, "green"));
  EXPECT_TRUE(Object("red").IsActiveInHierarchy());
}

TEST_F(CanvasTest, GroupsFadeAndLetThePointerThrough) {
  Show(R"(<image name="below" kind="Solid" colour="#000000"/>
          <object name="outer"><CanvasGroup alpha="0.5"/>
            <image name="above" kind="Solid" colour="#FF0000"><CanvasGroup alpha="0.4"/></image></object>)");
  // The alphas of nested groups multiply, the one on the image itself included: 0.5 x 0.4 = 0.2,
  // and 0.2 x 255 = 51.
  EXPECT_EQ(Middle(), Is(Pixel::Of(51, 0, 0), "above"));
  The<CanvasGroup>("outer").SetAlpha(0);
  // An alpha of 0 hides the image but still catches the pointer; letting it through is a setting
  // of its own.
  EXPECT_EQ(Middle(), Is(black, "above"));
  The<CanvasGroup>("outer").SetTakesPointer(false);
  EXPECT_EQ(Middle(), Is(black, "below"));
}

TEST_F(CanvasTest, AMaskCutsWhatIsSeenAndWhatIsHit) {
  // Each on the one before: 80 pixels wide, and 20 of them to the right.
  Show(R"(<object name="outer" size="320 320"><Mask/>
            <object name="inner" x="80" size="320 320"><Mask/>
              <image name="red" size="8000 320" kind="Solid" colour="#FF0000"/></object></object>)");
  EXPECT_EQ(Middle(), Is(red, "red"));
  // The outer mask spans the pixels 95 to 175 and the inner one 115 to 195, so 115 to 175 remain.
  // Pixel 110 lies in the outer mask alone and 180 in the inner one alone; red would cover both.
  for (const int x : {135 - 25, 135 + 45}) {
    EXPECT_EQ(Client().PixelAt(x, 240), black) << x;
    EXPECT_FALSE(Get<Input>().HitAt(Vec2::Of(x, 240))) << x;
  }
  // 2000 units are 500 pixels, so the masks no longer overlap and nothing is left to see or hit.
  // Red itself is 2000 pixels wide and still reaches the middle, which shows once both masks are
  // off.
  Object("inner").Set(&Placement::anchored_position, {2000, 0});
  EXPECT_EQ(Middle(), Is(black, ""));
  The<Mask>("outer").SetEnabled(false);
  The<Mask>("inner").SetEnabled(false);
  EXPECT_EQ(Middle(), Is(red, "red"));
}

TEST_F(CanvasTest, ACameraCanvasLooksLikeAnOverlayWhereverTheCameraStands) {
  const std::string content = "<panel name='x' position='100 -200'><label text='Same'/></panel>";
  Show(content);
  const Pixels overlay = Client().GetEngine().Capture();
  // The canvas made below has the same name, so the old one has to go before it is loaded.
  Object("canvas").Destroy();

  // One lens with perspective and one without: the canvas must fill the view of either.
  for (const char* lens : {"fieldOfView='35'", "flatHeight='10'"}) {
    Load(Format(R"(<object name="eye" position="3 4 -5" rotation="20 30 0"><Camera {0}/></object>
                   <canvas name="canvas" mode="Camera" camera="eye">{1}</canvas>)",
                lens, content));
    Client().Step();
    // The whole picture is compared pixel by pixel, so even a slight shift in the projection
    // fails.
    EXPECT_TRUE(Client().GetEngine().Capture().values == overlay.values) << lens;
    // At four units to the pixel, (100, -200) from the middle (135, 240) is (160, 190). The point
    // (170, 195) lies 10 and 5 pixels further, which is (40, 20) in the panel's own units.
    EXPECT_THAT(Client().PlaceOf("x"), IsNear(Vec2{160, 190}));
    EXPECT_THAT(*The<Canvas>("canvas").ScreenToLocal(Object("x"), {170, 195}), IsNear(Vec2{40, 20}));

    // Without its camera the canvas is neither drawn nor hit; it does not turn into an overlay.
    The<Camera>("eye").SetEnabled(false);
    EXPECT_EQ(Middle(), Is(black, ""));
    Object("canvas").Destroy();
    Object("eye").Destroy();
  }
}

TEST_F(CanvasTest, AWorldCanvasOrAGroupCanBeSeenAndHitInPerspective) {
  // Both scenes give the same picture: the card is as high as its distance from the eye, 100 or
  // 960 units, and that distance fills half the height of the screen, 240 pixels.
  const std::string_view scenes[] = {
      R"(<object name="eye" position="0 0 -100"><Camera fieldOfView="90"/></object>
         <canvas name="canvas" mode="World" camera="eye">
           <image name="card" size="100 100" rotation="60 0 0" kind="Solid" colour="#FF0000"/></canvas>)",
      R"(<canvas name="canvas"><object><CanvasGroup perspective="960"/>
           <image name="card" size="960 960" rotation="60 0 0" kind="Solid" colour="#FF0000"/></object></canvas>)"};
  for (const std::string_view scene : scenes) {
    Load(scene);
    EXPECT_EQ(Middle(), Is(red, "card"));
    // The upper edge leans away: it is nearer to the middle than the lower one.
    EXPECT_EQ(Client().PixelAt(135, 240 + 50), black);
    EXPECT_EQ(Client().PixelAt(135, 240 - 95), red);
    EXPECT_FALSE(Get<Input>().HitAt({135, 240 + 50}));
    EXPECT_TRUE(Get<Input>().HitAt({135, 240 - 95}));
    // Half the card's height is 0.5 of the distance. Tilted by 60 degrees, its lower edge lies
    // 0.25 down and 0.433 nearer, so it appears at 0.25 / 0.567 x 240 = 105.84 pixels below the
    // middle. The upper one lies at 0.25 / 1.433 x 240, about 42 above.
    const Vec2 lower_edge = *The<Canvas>("canvas").ScreenToLocal(Object("card"), {135, 240 - 105.84f});
    EXPECT_NEAR(lower_edge.y / Object("card").GetRect().size.y, -0.5f, 1e-3f);

    // This puts the card behind the eye, where a projection without a check would show it
    // mirrored.
    Object("card").SetLocalPosition({0, 0, -2000});
    EXPECT_EQ(Middle(), Is(black, ""));
    Object("canvas").Destroy();
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
