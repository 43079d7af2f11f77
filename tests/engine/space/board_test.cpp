/*
 * Draws boards, meshes, ribbons and particles that stand in the world and judges them mostly by
 * the pixels on the screen. Most tests call Look, which loads a fixed camera with the given
 * objects and steps two frames, and then Seen, which projects a world point through that camera
 * and reads the pixel there. After a change a further step is needed before reading, as the pixels
 * are those of the last frame drawn. The window is 270 by 480 unless a test resizes it.
 */
#include "engine/content/assets.h"
#include "engine/space/mesh_renderer.h"
#include "engine/space/ribbon.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "support/battle_board.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// The field of view gives that height: half of 53.13 degrees has a tangent of 0.5, so at a
// distance of 10 the screen shows 2 * 10 * 0.5 = 10 units.
class BoardTest : public StageTest {
 protected:
  // Looks from 10 units away at the origin, where 10 units fill the height of the screen.
  static constexpr std::string_view camera =
      "<object name='camera' position='0 0 -10'><Camera fieldOfView='53.13' seesWorld='true'/></object>";

  void Look(std::string_view objects) {
    Load(Format("{0}{1}", camera, objects));
    Client().Step(2);
  }
  // Neither a gap nor anything drawn twice: where it is translucent, each row of the screen has one run of its colour
  // between two soft edges.
  void ExpectOneAreaOf(Image& image) {
    image.SetAlpha(0.4f);
    Client().Step(2);
    const Pixels screen = Client().GetEngine().Capture();
    const int colour = std::ranges::max_element(screen.values, {}, &Pixel::red)->red;
    // White at 0.4 over black is 0.4 * 255 = 102. Where two layers overlapped it would be 102 +
    // 0.6 * 102, about 163, and the maximum would give that away.
    EXPECT_EQ(colour, 102);
    for (int y = 0; y < screen.height; ++y) {
      // One run of the colour means at most two changes, one going in and one coming out; a gap
      // inside the area would make it four.
      int changes = 0;
      for (int x = 1; x < screen.width; ++x) {
        changes += (screen.At(x, y).red == colour) != (screen.At(x - 1, y).red == colour);
      }
      ASSERT_LE(changes, 2) << y;
    }
  }
  Pixel Seen(Vec3 point) {
    // The point has to lie in front of the camera, since one behind it has no place on the screen.
    const Vec2 place = The<Camera>("camera").WorldToScreen(point).value();
    return Client().PixelAt(static_cast<int>(place.x), static_cast<int>(place.y));
  }
};

constexpr Pixel black = Pixel::Of(0, 0, 0), red = Pixel::Of(255, 0, 0), green = Pixel::Of(0, 255, 0),
                blue = Pixel::Of(0, 0, 255);

TEST_F(BoardTest, ShowsCardsAsTheyLieTurnAndCoverEachOther) {
  Write("battle/boardCard.xml", BattleBoard::card_file);
  Write("battle/grey.xml", BattleBoard::grey_file);
  Load(BattleBoard::objects);
  for (Image* const image : Object("defeated").FindAllBelow<Image>()) {
    image->SetSharedMaterial(Get<Assets>().Get<Material>("battle/grey"));
  }
  for (const Vec2 size : {Vec2{540, 960}, Vec2{960, 540}}) {
    Client().SetWindowSize(size);
    Client().Step(40);
    // The place is given in the card's own coordinates, so the same spot is read however the card
    // lies.
    const auto seen = [&](const char* name, Vec2 place) {
      const SceneObject& card = Object(name);
      const Vec2 point = The<Camera>("worldCamera").WorldToScreen(card.LocalToWorld(Vec3(place))).value();
      return Client().PixelAt(static_cast<int>(point.x), static_cast<int>(point.y));
    };
    const Vec2 blue_gem = {0, 40}, plate = {-120, -150};
    EXPECT_GT(seen("lifted", blue_gem).blue, seen("lifted", blue_gem).red + 60);
    const Pixel grey = seen("defeated", blue_gem);
    // Grey means equal channels; one step of difference is left for rounding.
    EXPECT_LE(std::abs(grey.blue - grey.red), 1);
    EXPECT_GT(seen("covered", plate).blue, seen("plain", plate).blue + 20);  // the back is of another colour
  }
}

TEST_F(BoardTest, ATiltedPictureKeepsItsPerspectiveAndHasNoSeams) {
  Write("art/halves.svg", R"(<svg width="100" height="100"><path d="M0 0H50V50H0Z M50 50H100V100H50Z" fill="#F00"/>
                             <path d="M50 0H100V50H50Z M0 50H50V100H0Z" fill="#0F0"/></svg>)");
  Look(R"(<object name="board" rotation="60 20 0"><Canvas mode="World"/>
            <image name="x" size="6 6" sprite="art/halves"/><image name="veil" size="6 6" kind="Solid" active="false"/>
            <plate name="plate" size="600 600" scale="0.01" active="false"/>
          </object>)");
  const auto at = [&](float x, float y) { return Seen(Object("x").LocalToWorld({x, y, 0})); };
  // The fields meet in the middle, so points close to it would change colour first if the picture
  // were stretched without regard to depth. The y of an SVG runs downwards: the first red field is
  // the upper left one.
  for (const float far : {0.2f, 1.f, 1.8f}) {
    EXPECT_EQ(at(far, far), green) << far;
    EXPECT_EQ(at(-far, far), red) << far;
    EXPECT_EQ(at(far, -far), red) << far;
    EXPECT_EQ(at(-far, -far), green) << far;
  }

  Object("x").SetActive(false);
  Object("veil").SetActive(true);
  ExpectOneAreaOf(The<Image>("veil"));
  Object("veil").SetActive(false);
  Object("plate").SetActive(true);
  ExpectOneAreaOf(The<Image>("plate"));
}

TEST_F(BoardTest, AFaceIsHiddenFromBehindAndTheNearestCoversTheOthers) {
  Look(R"(<object name="board"><Canvas mode="World"/><object name="cards"><CanvasGroup sortsByDepth="true"/>
            <object name="card"><image name="front" size="4 4" kind="Solid" colour="#FF0000"><CanvasGroup
              oneSided="true"/></image></object>
            <image name="other" position="0 0 1" size="4 4" kind="Solid" colour="#00FF00"/>
          </object></object>)");
  EXPECT_EQ(Seen({}), red);
  // other follows card in the XML but lay behind it at z = 1; at -1 it is nearer to the camera and
  // covers it.
  Object("other").SetLocalPosition({0, 0, -1});
  Client().Step();
  EXPECT_EQ(Seen({}), green);
  Object("other").SetLocalPosition({0, 0, 1});
  // Turned by more than 90 degrees, the card shows its back, which oneSided hides.
  Object("card").Set(&Placement::rotation, {0, 100, 0});
  Client().Step();
  EXPECT_EQ(Seen({}), green);
  The<Camera>("camera").SetEnabled(false);
  Client().Step();
  EXPECT_EQ(Client().PixelAt(1, 1), black);  // nor is it an overlay now
}

TEST_F(BoardTest, CamerasCoverEachOtherInTheirOrderAndNameThePlacesThatTheySee) {
  Look(R"(<object name="front"><Camera order="1" flatHeight="10"/></object>
          <object><Canvas mode="Camera" camera="front"/><image kind="Solid" colour="#0000FF" size="400 400"/></object>
          <object><Canvas sortingOrder="5"/><image kind="Solid" colour="#00FF00" size="800 800"/></object>)");
  // The order of the cameras decides before that of the canvases: blue belongs to the camera with
  // order 1 and covers green despite its sortingOrder of 5.
  EXPECT_EQ(Client().PixelAt(135, 240), blue);
  EXPECT_EQ(Client().PixelAt(60, 240), green);

  const Camera &camera = The<Camera>("camera"), &flat = The<Camera>("front");
  EXPECT_THAT(*camera.WorldToViewport({0, 2.5f, 0}), IsNear(Vec2{0.5f, 0.75f}));
  EXPECT_FALSE(camera.WorldToViewport({0, 0, -11}));
  for (const Camera* const each : {&camera, &flat}) {
    // Any distance along the ray must come back to the same pixel, with perspective and without.
    const Ray ray = each->RayThrough({50, 400});
    EXPECT_THAT(*each->WorldToScreen(ray.At(7)), IsNear(Vec2{50, 400}));
  }
}

TEST_F(BoardTest, MeshesComeFromFilesStandOutsideOfCanvasesAndRepeatTheirTexture) {
  Write("art/sheet.obj", "v 2 -2 0\nv 2 2 0\nv -2 2 0\nv -2 -2 0\nvt 0 0\nvt 0 1\nvt 1 1\nvt 1 0\nf 1/1 2/2 3/3 4/4");
  Write("art/halves.svg", R"(<svg width="40" height="40"><path d="M0 0H20V40H0Z" fill="#F00"/>
                             <path d="M20 0H40V40H20Z" fill="#0F0"/></svg>)");
  Write("art/sheet.xml", "<Material mainTexture='art/halves'/>");
  Look("<object name='sheet' y='1'><MeshRenderer mesh='art/sheet' material='art/sheet'/></object>");
  MeshRenderer& sheet = The<MeshRenderer>("sheet");
  EXPECT_EQ(sheet.Bounds(), (Cuboid{{0, 1, 0}, {2, 2, 0}}));
  // In the file u falls as x grows, which would put red on the right; loading swaps the two sides,
  // so red is on the left.
  EXPECT_EQ(Seen({-1, 1, 0}), red);
  EXPECT_EQ(Seen({1, 1, 0}), green);
  // Whole repeats drop out: -3.5 shifts like 0.5 and 7 like 0, so the two halves change places.
  sheet.OwnMaterial().main_texture_offset = {-3.5f, 7};
  Client().Step(2);
  EXPECT_EQ(Seen({-1, 1, 0}), green);
  EXPECT_EQ(Seen({1, 1, 0}), red);

  // Its outline is soft, as that of a picture is.
  sheet.SetSharedMaterial(nullptr);
  Object("sheet").Set(&Placement::rotation, {0, 0, 20});
  Client().Step();
  const auto is_soft = [](Pixel pixel) { return pixel.red > 50 && pixel.red < 200; };
  EXPECT_GT(std::ranges::count_if(Client().GetEngine().Capture().values, is_soft), 300);
  sheet.SetEnabled(false);
  Client().Step();
  EXPECT_EQ(Seen({1, 1, 0}), black);
}

TEST_F(BoardTest, HoweverOftenATextureRepeatsATiltedMeshStaysCheap) {
  const std::pair<const char*, const char*> meshes[] = {
      {"once", "vt 0 0\nvt 0 1\nvt 1 1\nvt 1 0"},
      {"often", "vt 0 0\nvt 0 8\nvt 8 8\nvt 8 0"},
      {"damaged", "vt 20000000 0\nvt 20000000 1\nvt 20000004 1\nvt 20000004 0"}};
  Write("art/sheet.xml", "<Material mainTexture='art/emblem'/>");
  std::string objects;
  for (const auto& [name, points] : meshes) {
    Write(Format("art/{0}.obj", name),
          Format("v 2 -2 0\nv 2 2 0\nv -2 2 0\nv -2 -2 0\n{0}\nf 1/1 2/2 3/3 4/4", points));
    objects += Format(R"(<object name="{0}" active="false" rotation="50 0 0">
                           <MeshRenderer mesh="art/{0}" material="art/sheet"/></object>)",
                      name);
  }
  Look(objects);
  // The statistics are those of the last frame drawn, in which the mesh was still active, so they
  // can be read after switching it off. With the others inactive, one mesh is counted at a time.
  const auto triangles_of = [this](const char* name) {
    Object(name).SetActive(true);
    Client().Step(2);
    Object(name).SetActive(false);
    return Client().GetEngine().DrawStatistics().triangles;
  };
  const int once = triangles_of("once");
  EXPECT_GT(once, 0);
  // 8 times in both directions makes 64 repeats, which may not cost even 8 times the triangles.
  EXPECT_LT(triangles_of("often"), once * 8);
  // Near 20000000 neighbouring floats are 2 apart, too coarse for a texture, yet the mesh has to
  // be drawn.
  EXPECT_GT(triangles_of("damaged"), 0);
}

TEST_F(BoardTest, ARibbonShowsTheViewerItsWidthAndThePartThatItsMaterialSays) {
  Look(R"(<object name="link" position="1 1 1"><Ribbon points="-2 0 0, 0 0 0, 2 0 0" width="0: 1; 1: 3"
            gradient="0: #FF0000; 1: #FF0000"/></object>)");
  Ribbon& ribbon = The<Ribbon>("link");
  const auto seen = [&] {
    std::string parts;
    for (const float x : {-1.5f, -0.5f, 0.5f, 1.5f}) parts += Seen({x, 0.1f, 0}) == red ? 'x' : '.';
    return parts;
  };
  // The points are places in the world: the object stands at (1, 1, 1), yet the ribbon runs along
  // y = 0.
  EXPECT_EQ(seen(), "xxxx");
  // The width goes from 1 to 3 along the ribbon. Near the left end half of it is about 0.5, short
  // of 0.8; near the right end almost 1.5.
  EXPECT_EQ(Seen({-1.9f, 0.8f, 0}), black);
  EXPECT_GT(Seen({1.9f, 0.8f, 0}).red, 200);
  const std::pair<float, const char*> cases[] = {
      {0, "...."}, {0.25f, "xx.."}, {0.5f, "xxxx"}, {0.75f, "..xx"}, {1, "...."}};
  // The visible part slides along the ribbon: at 0.25 it covers the left half, at 0.5 the whole,
  // at 0.75 the right half.
  for (const auto& [drive, parts] : cases) {
    ribbon.OwnMaterial().Set("_UVDriver", drive);
    Client().Step();
    EXPECT_EQ(seen(), parts) << drive;
  }
  Object("link").Set(&Placement::rotation, {0, 90, 0});
  ribbon.SetPoints({{0, -2, 0}, {0, 2, 0}});
  // The loop above left 1, at which nothing shows.
  ribbon.OwnMaterial().Set("_UVDriver", 0.5f);
  Client().Step();
  EXPECT_EQ(Seen({0.2f, 0, 0}), red);
}

TEST_F(BoardTest, ParticlesAreSharpHoweverTheirObjectIsTurned) {
  Write("art/edge.svg", R"(<svg width="100" height="100"><path d="M0 0H100V30H0Z" fill="#F00"/></svg>)");
  Look(R"(<object rotation="85 0 0"><ParticleSystem sprite="art/edge" startSize="4" shapeScale="0 0 0" lifetime="9"
            loop="false"><burst count="1"/></ParticleSystem></object>)");
  // The particle is 4 high and reaches up to y = 2; its red part is the top 30 of 100, hence ends
  // at 2 - 1.2 = 0.8. Tilted with its object by 85 degrees, it would be nearly edge-on.
  EXPECT_EQ(Seen({0, 0.88f, 0}), red);
  EXPECT_EQ(Seen({0, 0.72f, 0}), black);
}

TEST_F(BoardTest, ParticlesCanFillTheScreenWhicheverWayItIsSeen) {
  Look(R"(<object rotation="66 0 0"><ParticleSystem sprite="art/shapes/glow" startSize="12" shapeScale="0 0 0"
            lifetime="9" loop="false" startColour="#FF0000"><burst count="1"/></ParticleSystem></object>)");
  Client().SetWindowSize({1000, 1000});
  for (const float angle : {4.f, 8.f, 12.f, 16.f}) {
    Object("camera").Set(&Placement::rotation, {0, 0, angle});
    Client().Step();
    EXPECT_GT(Seen({}).red, 250) << angle;
  }
}

TEST_F(BoardTest, TheCamerasCanBeCapturedInAnySizeWithoutTheOverlays) {
  Look(R"(<object name="board"><Canvas mode="World"/><image size="5 5" kind="Solid" colour="#FF0000"/></object>
          <canvas><image kind="Solid" colour="#00FF00" anchor="fill"/></canvas>)");
  const Pixels picture = Client().GetEngine().CaptureCameras({800, 400});
  EXPECT_EQ(picture.width, 800);
  EXPECT_EQ(picture.At(400, 200), red);
  // 400 pixels for 10 units are 40 per unit, so 5 units span 200 pixels, from 300 to 500.
  EXPECT_EQ(picture.At(310, 200), red);
  EXPECT_EQ(picture.At(290, 200), black);
  EXPECT_THROW(Client().GetEngine().CaptureCameras({0, 400}), std::invalid_argument);
  Client().Step();
  // The capture left the window and its overlay as they were.
  EXPECT_EQ(Client().GetEngine().Capture().width, 270);
  EXPECT_EQ(Client().PixelAt(135, 240), green);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
