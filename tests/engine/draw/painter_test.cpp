/*
 * Checks what the painter sends to the screen and how much work it spends on it. The tests build a
 * scene, let frames pass and then read the counters of calls, triangles, textures and renderings,
 * or compare captured pixels. Several compare a frame that reused earlier work with one of the
 * same scene drawn afresh, and the two must match exactly or closely. Frames have to pass between
 * a change and a look at it, as the drawing is done in Step.
 */
#include <array>
#include <memory>
#include <numeric>

#include "engine/draw/smooth_triangles.h"
#include "engine/scene/stage.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class PainterTest : public StageTest {
 protected:
  Painter::Statistics Statistics() { return Client().GetEngine().DrawStatistics(); }
};

TEST_F(PainterTest, AScreenOfShapesPicturesAndTextsGoesOutInOneCall) {
  std::string cards;
  for (int i = 0; i < 20; ++i) {
    cards += Format("<panel y='{0}'><image sprite='art/emblem'/><label text='Card {0}'/></panel>", i * 80 - 800);
  }
  Show(cards);
  // A single call means that shapes, pictures and letters all lie on one texture and are sent in
  // the order of the scene.
  EXPECT_EQ(Statistics().calls, 1);
  EXPECT_EQ(Statistics().textures, 1);
  EXPECT_GT(Statistics().triangles, 20 * 2 * (3 + 5));
}

TEST_F(PainterTest, ALargePictureOutlastsAChangeOfScenes) {
  Show("<backdrop/><image sprite='art/emblem'/>");
  Client().SetWindowSize({1080, 1920});
  Client().Step(2);
  const int before = Statistics().renderings;
  Get<Engine>().DropUnused();
  Client().Step(2);
  // Two pictures are shown but one rendering is added, so the other has outlived the clearing.
  EXPECT_EQ(Statistics().renderings, before + 1);
}

TEST_F(PainterTest, WhatComesAnewLooksAsIfAllWereDrawnAgain) {
  Show("<backdrop/><image name='x' size='600 600' sprite='art/emblem'/><label name='text' size='90' y='500'/>");
  for (const int size : {600, 900, 300}) {
    The<Image>("x").Object().SetSize({static_cast<float>(size), 600});
    The<Text>("text").SetText(Format("{0} ways", size));
    Client().Step(2);
    const Pixels partly = Client().GetEngine().Capture();
    // Throws away what was kept, so the next frames have to render everything again for the
    // comparison.
    Get<Engine>().DropUnused();
    Client().Step(2);
    EXPECT_TRUE(partly.values == Client().GetEngine().Capture().values) << size;
  }
}

TEST_F(PainterTest, WhatAFullScreenHidesIsNotDrawn) {
  Show("<image sprite='art/emblem'/><image name='cover' anchor='fill' kind='Solid' colour='#102030'/>");
  // The two triangles are the cover's own. Once it lets a little through, at an alpha of 0.9, what
  // lies beneath must be sent again.
  EXPECT_EQ(Statistics().triangles, 2);
  EXPECT_EQ(Client().PixelAt(270, 480), Pixel::Of(0x10, 0x20, 0x30));
  The<Image>("cover").SetAlpha(0.9f);
  Client().Step();
  EXPECT_GT(Statistics().triangles, 2);
}

TEST(Texture, ALargeDrawingShowsNoSeams) {
  const std::string slope = R"svg(<svg width="100" height="100"><defs>
      <linearGradient id="g" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="100">
        <stop offset="0" stop-color="#000000"/><stop offset="1" stop-color="#FF0000"/></linearGradient></defs>
      <path d="M0 0L100 100H0Z" fill="url(#g)"/></svg>)svg";
  // A prime number, so equal parts can't fill the side evenly and any joints fall at odd places.
  constexpr int side = 1021;
  const Pixels pixels = Texture::FromSvg(slope)->Render(side, side);
  for (int y = 4; y < side - 4; ++y) {
    // Red grows evenly downwards, to 127 at row 510 for instance. A row drawn twice or left out at
    // a joint would break the slope or the edge of the triangle. Two pixels on either side of the
    // diagonal are spared because the edge is smoothed.
    ASSERT_NEAR(pixels.At(0, y).red, 255 * y / side, 2) << y;
    ASSERT_EQ(pixels.At(y - 2, y).alpha, 255) << y;
    ASSERT_EQ(pixels.At(y + 2, y).alpha, 0) << y;
  }
}

// As when a window has become smaller before what it shows was laid out anew.
TEST(SmoothTriangles, NothingIsDrawnBeyondThePicture) {
  const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> picture(
      SDL_CreateRGBSurfaceWithFormat(0, 8, 8, 32, SDL_PIXELFORMAT_ARGB8888), &SDL_FreeSurface);
  const SDL_Color white = {255, 255, 255, 255};
  // The long side runs where x + y = 200, so the 8 by 8 pixels lie wholly inside. Triangle and
  // rectangle both reach past the picture, and nothing may be written outside its memory.
  const SDL_Vertex corners[] = {{{-100, -100}, white, {}}, {{300, -100}, white, {}}, {{-100, 300}, white, {}}};
  DrawSmoothly(*picture, {-50, -50, 200, 200}, /*texture=*/nullptr, corners, std::array{0, 1, 2});
  const auto* const pixels = static_cast<const std::uint32_t*>(picture->pixels);
  EXPECT_EQ(std::count(pixels, pixels + 64, 0xFFFFFFFF), 64);
}

TEST_F(PainterTest, WhatIsOffTheScreenIsNeitherRenderedNorSent) {
  // The third image is in the middle but a billion times too large, and it too must send nothing.
  Show("<image x='2000' sprite='art/emblem'/><label y='-1200' text='Far'/><image scale='1e9' kind='Solid'/>");
  EXPECT_EQ(Statistics().renderings, 0);
  EXPECT_EQ(Statistics().triangles, 0);
}

TEST_F(PainterTest, AnAnimationStretchesAndTheRestingPictureIsSharpAgain) {
  Show("<image name='x' size='400 400' sprite='art/emblem'><label text='Sharp'/></image>");
  const int at_first = Statistics().renderings;
  for (int i = 0; i < 30; ++i) {
    Object("x").Set(&Placement::anchored_position, {static_cast<float>(i) * 1.3f, 0});
    Object("x").Set(&Placement::scale, Vec3(1, 1, 1) * (1 - static_cast<float>(i) / 100));
    Client().Step();
  }
  // In 30 frames of moving and shrinking, no more may be rendered than was needed for the first
  // picture.
  EXPECT_LE(Statistics().renderings, 2 * at_first);
  // One frame without a change, after which the picture is rendered at its final size instead of
  // being stretched.
  Client().Step();
  const Pixels settled = Client().GetEngine().Capture();

  // The copy has never been animated, so it shows how the picture looks when drawn directly at
  // this size. It must be made before the original is destroyed.
  Object("canvas").AddCopy(Object("x"));
  Object("x").Destroy();
  Client().Step();
  EXPECT_TRUE(Client().GetEngine().Capture().values == settled.values);
}

TEST_F(PainterTest, WhatComesAndGoesLeavesTheRestAsItIs) {
  constexpr int first = 420, last = 580;
  std::string images;
  for (int side = 60; side < 80; ++side) images += Format("<image size='{0} {0}' sprite='art/emblem'/>", side);
  // These 160 pictures all differ in size, so none can use the rendering of another.
  for (int side = first; side < last; ++side) {
    images += Format("<image name='passing{0}' size='{0} {0}' sprite='art/emblem' active='false'/>", side);
  }
  Show(images);
  Client().SetWindowSize({1080, 1920});
  Client().Step(2);
  int most = 0;
  for (int side = first; side < last; ++side) {
    const int before = Statistics().renderings;
    Object(Format("passing{0}", side)).SetActive(true);
    Client().Step(2);
    Object(Format("passing{0}", side)).SetActive(false);
    Client().Step();
    most = std::max(most, Statistics().renderings - before);
  }
  // One rendering is for the newcomer itself, which leaves at most four for others that had to
  // make way.
  EXPECT_LE(most, 5);
}

TEST_F(PainterTest, AFadeRendersNothingAnewAndLooksAsItDoesAtRest) {
  Show("<button name='x' text='Go'><CanvasGroup/></button>");
  const auto fade_to = [&](float alpha) {
    The<CanvasGroup>("x").SetAlpha(alpha);
    Client().Step();
    return Client().GetEngine().Capture();
  };
  // The first step of the fade may still render something, so counting starts after it.
  fade_to(0.9f);
  const int renderings = Statistics().renderings;
  const Pixels fading = fade_to(0.8f);
  EXPECT_EQ(Statistics().renderings, renderings);

  Get<Stage>().MarkChanged();
  const Pixels resting = fade_to(0.8f);
  // Red and blue together may differ by less than 24: 10 and 13 pass, 12 and 12 don't.
  const auto is_alike = [](Pixel a, Pixel b) { return std::abs(a.red - b.red) + std::abs(a.blue - b.blue) < 24; };
  EXPECT_TRUE(std::ranges::equal(fading.values, resting.values, is_alike));
}

TEST_F(PainterTest, InAScreenshotWhatIsTurnedKeepsItsShapeAndHasNoSeam) {
  Show("<label name='x' size='90' text='Turned'/><image name='veil' size='400 400' kind='Solid' active='false'/>");
  const Pixels upright = Client().GetEngine().Capture();
  Object("x").Set(&Placement::rotation, {0, 0, 180});
  Client().Step();
  const auto ink = [](const Pixels& pixels) {
    return std::transform_reduce(pixels.values.begin(), pixels.values.end(), 0.0, std::plus(),
                                 std::mem_fn(&Pixel::red));
  };
  // Upside down, the text must keep its amount of light to within two percent, wherever its pixels
  // have gone.
  EXPECT_NEAR(ink(Client().GetEngine().Capture()) / ink(upright), 1, 0.02);

  Object("x").Destroy();
  Object("veil").SetActive(true);
  Object("veil").Set(&Placement::rotation, {0, 0, 90});
  The<Image>("veil").SetAlpha(0.2f);
  Client().Step();
  // A fifth of 255 is 51, and 400 units are 100 pixels. Where two triangles overlapped, the white
  // would be laid on twice and give about 92, so the exact count rules out a seam.
  EXPECT_EQ(std::ranges::count(Client().GetEngine().Capture().values, Pixel::Of(51, 51, 51)), 100 * 100);
}

// In software, only the rows of the screen are drawn anew in which something has changed.
TEST_F(PainterTest, WhereverSomethingMovesTheScreenLooksAsIfAllWereDrawnAnew) {
  Show(R"(<object rotation='50 0 10' size='900 1500'><image anchor='fill' sprite='art/emblem'/></object>
          <object name='photo' size='700 400'><RawImage/></object><label y='-80' text='Still'/>
          <image name='veil' size='70 90' kind='Solid' colour='#FF000080'/>
          <image name='mote' y='700' size='9 9' kind='Solid' active='false'/>
          <image name='other' size='9 2000' kind='Solid' active='false'/>)");
  Pixels photo(7, 5);
  for (int i = 0; i < 35; ++i) photo.values[i] = Pixel::Of(i * 7, 255 - i * 7, i % 2 * 255);
  The<RawImage>("photo").SetTexture(std::make_shared<Texture>(std::move(photo)));
  Client().Step(9);
  // The veil crosses the tilted picture, the photo and the text, leaves the screen and comes back,
  // so the rows it left must be restored as well as those it enters.
  for (const Vec3 place : {Vec3(), {20, 100, 0}, {0, 130, 0}, {-90, 935, 0}, {0, 2000, 0}, {0, -170, 0}}) {
    Object("veil").SetLocalPosition(place);
    // It comes and goes, far from there.
    Object("mote").SetActive(!Object("mote").IsActive());
    Client().Step();
    const Pixels seen = Client().GetEngine().Capture();
    // The tall strip appears and goes again, which changes the rows along its whole height. The
    // scene is then the same as before, but drawn anew.
    for (const bool shows_more : {true, false}) {
      Object("other").SetActive(shows_more);
      Client().Step();
    }
    EXPECT_TRUE(seen.values == Client().GetEngine().Capture().values) << place.y;
  }
}

TEST_F(PainterTest, PicturesThatComeAndGoDoNotPileUp) {
  Show("<object name='x' size='2800 2800'><RawImage/></object>");
  int most_textures = 0;
  for (int i = 0; i < 60; ++i) {
    // Each picture has a width of its own, from 700 down to 641, so room left by one doesn't
    // simply fit the next.
    Pixels pixels(700 - i, 700);
    std::ranges::fill(pixels.values, Pixel::Of(i, 0, 0));
    The<RawImage>("x").SetTexture(std::make_shared<Texture>(std::move(pixels)));
    Client().Step();
    ASSERT_EQ(Client().PixelAt(100, 100), Pixel::Of(i, 0, 0));
    most_textures = std::max(most_textures, Statistics().textures);
  }
  // Sixty pictures have been shown by now, so the textures of earlier ones must have been given
  // up.
  EXPECT_LE(most_textures, 30);
}

TEST_F(PainterTest, TilesThatComeTakeTheRoomOfThoseThatWentAndLeaveTheOthersAlone) {
  Show(
      "<object name='tile' size='2800 2800'><RawImage/></object><object name='still' size='2800 2800' "
      "x='1400'><RawImage/></object>");
  const auto show = [&](const char* name, Pixel colour) {
    Pixels pixels(700, 700);
    std::ranges::fill(pixels.values, colour);
    The<RawImage>(name).SetTexture(std::make_shared<Texture>(std::move(pixels)));
  };
  show("still", Pixel::Of(0, 255, 0));
  for (int i = 0; i < 30; ++i) {
    show("tile", Pixel::Of(i, 0, 0));
    Client().Step();
    ASSERT_EQ(Client().PixelAt(10, 100), Pixel::Of(i, 0, 0));
    ASSERT_EQ(Client().PixelAt(260, 100), Pixel::Of(0, 255, 0));
  }
  // Thirty for the changing picture and one for the still one, which was never rendered again.
  EXPECT_EQ(Statistics().renderings, 31);
  EXPECT_EQ(Statistics().textures, 3) << "a picture keeps its room for one more frame";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
