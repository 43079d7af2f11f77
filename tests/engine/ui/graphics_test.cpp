/*
 * Draws images, meshes and texts and reads the result back from the screen. The fixture writes a
 * picture of four colours and two languages as files, a test shows markup that uses them, and Grid
 * turns the middle of the screen into sixteen letters that can be compared at a glance. Other
 * tests count the frames drawn, since a step in which nothing visible changes must not draw one.
 * Tints, materials and translations are checked for leaving alone what they were not asked to
 * change.
 */
#include "engine/content/assets.h"
#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/space/mesh_renderer.h"
#include "engine/ui/image.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// Answers to any parameter name with the same value. Writing to the field tells nobody, so a text
// that shows it must be rendered again.
struct PlayerName final : Component, IParameterProvider {
  std::optional<std::string> GetParameterValue(std::string_view) override { return name; }
  std::string name = "Ada";
};

class GraphicsTest : public StageTest {
 protected:
  GraphicsTest() {
    // Makes the component known to the game, so that markup can name it.
    install_ = [](Installation& game) { game.Components<PlayerName>(); };
    // Red and green above, blue and white below.
    Write("art/four.svg", R"(<svg width="80" height="80" data-borders="32">
      <path d="M0 0H40V40H0Z" fill="#F00"/><path d="M40 0H80V40H40Z" fill="#0F0"/>
      <path d="M0 40H40V80H0Z" fill="#00F"/><path d="M40 40H80V80H40Z" fill="#FFF"/></svg>)");
    Write("texts/languages.json", R"({"English": "en", "German": "de"})");
    Write("texts/English.json", R"({"HELLO": "Hello {player}", "YES": "Yes"})");
    Write("texts/German.json", R"({"HELLO": "Hallo {player}", "YES": "Ja"})");
  }

  // The colours at 4 x 4 points of the square of 400 units in the middle of the screen, row by row from the top.
  std::string Grid() {
    Client().Step();
    const Pixels screen = Client().GetEngine().Capture();
    std::string grid;
    // The square is 100 pixels wide, so each quarter of its width and height gets one sample, kept
    // away from the borders where colours blend.
    for (const int y : {-37, -12, 12, 37}) {
      for (const int x : {-35, -10, 10, 35}) {
        const Pixel pixel = screen.At(135 + x, 240 + y);
        // The three channels form a number from 0 to 7: red counts 4, green 2 and blue 1. Yellow
        // is 4 + 2 = 6, the letter Y; black is 0, the dot.
        grid += ".BGCRMYW"[(pixel.red > 127) * 4 + (pixel.green > 127) * 2 + (pixel.blue > 127)];
      }
      if (y < 37) grid += ' ';
    }
    return grid;
  }
};

TEST_F(GraphicsTest, ImagesOfEveryKind) {
  // Filling runs from the left, from the bottom, or clockwise from the top, and the other way when
  // reversed. A radial 0.6 is 216 degrees, 36 beyond the lowest point: in the bottom row the
  // sample 15 degrees beyond it is drawn and the one at 43 is not. A colour multiplies the
  // picture, so yellow turns blue into black and white into yellow. Without a sprite, the plain
  // and sliced kinds draw nothing, while solid and filled ones show their colour.
  const std::pair<const char*, const char*> cases[] = {
      {"", "RRGG RRGG BBWW BBWW"},
      {"colour='#FFFF00'", "RRGG RRGG ..YY ..YY"},
      {"scale='-1 1'", "GGRR GGRR WWBB WWBB"},
      {"rotation='90'", "GGWW GGWW RRBB RRBB"},
      {"height='200' keepAspect='true'", ".... .RG. .BW. ...."},
      {"kind='FilledHorizontal' fillAmount='0.75'", "RRG. RRG. BBW. BBW."},
      {"kind='FilledVertical' fillAmount='0.25' reversed='true'", "RRGG .... .... ...."},
      {"kind='FilledRadial' fillAmount='0.6'", "..GG ..GG ..WW .BWW"},
      {"kind='FilledRadial' fillAmount='0.25' reversed='true'", "RR.. RR.. .... ...."},
      {"kind='FilledHorizontal' fillAmount='0'", ".... .... .... ...."},
      {"kind='Sliced'", "RRGG RRGG BBWW BBWW"},
      {"kind='Sliced' fillAmount='0.75'", "RRG. RRG. BBW. BBW."},
      {"sprite=''", ".... .... .... ...."},
      {"sprite='' kind='Sliced'", ".... .... .... ...."},
      {"sprite='' kind='Solid' colour='#FF0000'", "RRRR RRRR RRRR RRRR"},
      {"sprite='' kind='FilledHorizontal' fillAmount='0.75' colour='#FF0000'", "RRR. RRR. RRR. RRR."},
      {"sprite='' kind='FilledVertical' fillAmount='0.25' colour='#FF0000'", ".... .... .... RRRR"},
      {"sprite='' kind='FilledRadial' fillAmount='0.25' colour='#FF0000'", "..RR ..RR .... ...."},
  };
  // Attributes on the widget's tag replace those in its file, so an empty sprite in a case takes
  // the picture away again.
  Write("widgets/sample.xml", "<image name='x' size='400 400' sprite='art/four'/>");
  for (const auto& [attributes, grid] : cases) {
    Show(Format("<sample {0}/>", attributes));
    EXPECT_EQ(Grid(), grid) << attributes;
    Object("x").Destroy();
  }
}

TEST_F(GraphicsTest, TheCornersOfASlicedImageKeepTheirSize) {
  Show("<plate anchor='fill'/>");
  // Just the outermost pixels of a corner are cut off: (1, 1) and (268, 478) are black, while (4,
  // 4) is filled, and so is (269, 470) on the very edge, ten pixels from the end.
  EXPECT_EQ(Client().PixelAt(1, 1), Pixel::Of(0, 0, 0));
  EXPECT_GT(Client().PixelAt(4, 4).red, 250);
  EXPECT_GT(Client().PixelAt(269, 470).red, 250);
  EXPECT_EQ(Client().PixelAt(268, 478), Pixel::Of(0, 0, 0));
}

TEST_F(GraphicsTest, ADestroyedTextureReadsAsAbsentAndLeavesTheScreen) {
  Show("<image name='x' size='400 400' sprite='art/four'/>");
  // One pixel wide and two high, with the upper one first: magenta above, cyan below.
  Pixels pixels(1, 2);
  pixels.values = {Pixel::Of(255, 0, 255), Pixel::Of(0, 255, 255)};
  const auto texture = std::make_shared<Texture>(std::move(pixels));
  const auto sprite = std::make_shared<Sprite>(texture);
  Image& image = The<Image>("x");
  image.SetOverrideSprite(sprite);
  EXPECT_EQ(Grid(), "MMMM MMMM CCCC CCCC");
  // The shared pointers keep the object in memory, yet the image treats it as gone: the override
  // gives way to the image's own sprite. Set as that own sprite, it reads back as null and draws
  // nothing.
  texture->Destroy();
  EXPECT_EQ(Grid(), "RRGG RRGG BBWW BBWW");
  image.SetSprite(sprite);
  EXPECT_FALSE(image.GetSprite());
  EXPECT_EQ(Grid(), ".... .... .... ....");
}

TEST_F(GraphicsTest, ATintFadesInRealTimeAndLeavesTheColourAlone) {
  Show(R"(<image name="x" size="400 400" kind="Solid" colour="#FFFF00"><image name="late" active="false"/></image>)");
  Image& image = The<Image>("x");
  // At a tenth of the speed, a fade in game time would be at 4 per cent after 40 ms; the 0.6
  // expected below is 40 per cent of the way from 1 to 0.
  Get<Clock>().SetScale(0.1);
  // The tint also goes to the images below the object. The inactive one takes its final value at
  // once, while the visible one starts from where it is.
  CrossFadeColour(Object("x"), {0, 1, 1, 1}, 100ms);
  EXPECT_EQ(The<Image>("late").TintedColour(), (Colour{0, 1, 1, 1}));
  EXPECT_EQ(image.TintedColour(), (Colour{1, 1, 0, 1}));
  Client().StepFor(40ms);
  EXPECT_NEAR(image.TintedColour().red, 0.6, 0.01);
  // Goes on from what is seen, and keeps the colour that it was on its way to.
  image.CrossFadeAlpha(0.5f, 100ms);
  Client().StepFor(200ms);
  // What is seen is the image's colour times the tint: yellow times cyan leaves green. At alpha
  // 0.5 over black that is 128.
  EXPECT_EQ(image.TintedColour(), (Colour{0, 1, 0, 0.5f}));
  EXPECT_EQ(Client().PixelAt(135, 240), Pixel::Of(0, 128, 0));
  const int frames = Client().GetEngine().DrawStatistics().frames;
  Client().Step(3);
  // With the fade at its end, further steps must draw no more frames.
  EXPECT_EQ(Client().GetEngine().DrawStatistics().frames, frames);

  // A default colour is white, which tints nothing, and a time of zero applies it at once.
  image.CrossFadeColour({}, 0s);
  EXPECT_EQ(image.TintedColour(), (Colour{1, 1, 0, 1}));
  EXPECT_EQ(image.GetColour(), (Colour{1, 1, 0, 1}));
}

TEST_F(GraphicsTest, AMeshShowsItsFrontAndARendererCanHaveAMaterialOfItsOwn) {
  Show("<object name='x'><MeshRenderer/></object>");
  const std::vector<Vec3> corners = {{-200, -200, 0}, {-200, 200, 0}, {200, 200, 0}, {200, -200, 0}};
  const auto shared = std::make_shared<Material>();
  shared->main_texture = Get<Assets>().Get<Texture>("art/four");
  MeshRenderer& renderer = The<MeshRenderer>("x");
  // The corners start at the lower left and go round clockwise. Triangle 0, 1, 2 runs clockwise
  // and shows its front; 0, 3, 2 runs the other way and stays unseen, so the half below the
  // diagonal is missing from the grid.
  renderer.SetMesh(std::make_shared<Mesh>(corners, std::vector<Vec2>{{0, 0}, {0, 1}, {1, 1}, {1, 0}},
                                          std::vector<Vec3>(), std::vector{0, 1, 2, 0, 3, 2}));
  renderer.SetSharedMaterial(shared);
  EXPECT_EQ(Grid(), "RRGG RRG. B... ....");
  // This gives the renderer a copy, so the cyan reaches neither the shared material nor anything
  // else that uses it.
  renderer.OwnMaterial().colour = {0, 1, 1, 1};
  EXPECT_EQ(Grid(), "..GG ..G. B... ....");
  EXPECT_EQ(shared->colour, Colour());
  // Four corners have the indices 0 to 3, so 4 points past the end and is refused when the mesh is
  // made.
  EXPECT_THROW(Mesh(corners, {}, {}, {0, 1, 4}), std::invalid_argument);
}

TEST_F(GraphicsTest, ATextLiesWhereItIsAlignedAndWrapsAtItsWidth) {
  // The character is a full block. At a size of 100, a quarter of the square, it covers just one
  // of the sixteen points, which tells where the text lies.
  Show("<label name='x' width='400' height='400' size='100' text='&#x2588;' align='Right' verticalAlign='Top'/>");
  EXPECT_EQ(Grid(), "...W .... .... ....");
  Text& text = The<Text>("x");
  text.SetAlign(Text::Align::Left);
  text.SetVerticalAlign(Text::VerticalAlign::Bottom);
  EXPECT_EQ(Grid(), ".... .... .... W...");
  text.SetText("one and two");
  EXPECT_EQ(text.Block().line_count, 2);
  Object("x").SetSize({900, 400});
  EXPECT_EQ(text.Block().line_count, 1);
}

TEST_F(GraphicsTest, WritingWhatIsThereDrawsNothing) {
  Show("<button name='b' text='Go'/><image name='hidden' active='false'/>");
  // Writes to every kind of property the value that it already has and returns how many frames
  // three steps then draw. Just the caption can make a difference.
  const auto redraw = [&](std::string_view caption) {
    const int frames = Client().GetEngine().DrawStatistics().frames;
    The<Text>("buttonText").SetText(caption);
    The<Image>("face").SetSprite(The<Image>("face").GetSprite());
    The<Image>("face").SetColour(The<Image>("face").GetColour());
    The<Button>("b").SetInteractable(true);
    Object("b").SetActive(true);
    // This must equal the size that the button has by default, or the test would count a real
    // change.
    Object("b").SetSize({720, 140});
    // This value does change on each call, but the image is inactive, so it must not cause a frame
    // either.
    The<Image>("hidden").SetAlpha(The<Image>("hidden").GetColour().alpha / 2);
    Client().Step(3);
    return Client().GetEngine().DrawStatistics().frames - frames;
  };
  EXPECT_EQ(redraw("Go"), 0);
  // A real change costs one frame, not one for each of the three steps.
  EXPECT_EQ(redraw("Stop"), 1);
}

TEST_F(GraphicsTest, LocalisedTextsFollowTheirKeyTheirParametersAndTheLanguage) {
  Show(R"(<label name="a" key="HELLO"><PlayerName/></label><label name="hidden" key="YES" active="false"/>
          <label name="literal" key="YES"/>)");
  // Once switched off, the component no longer writes its translation over the text, not even when
  // the language changes.
  The<Localise>("literal").SetEnabled(false);
  The<Text>("literal").SetText("Mine");
  EXPECT_THAT(Client().Texts(), testing::ElementsAre("Hello Ada", "Mine"));
  Client().SetLanguage("German");
  // The label was inactive when the language changed and has to catch up when it is shown.
  Object("hidden").SetActive(true);
  EXPECT_THAT(Client().Texts(), testing::ElementsAre("Hallo Ada", "Ja", "Mine"));

  The<PlayerName>("a").name = "Bo";
  The<Localise>("a").Render();
  // No component here answers for the parameter, so its placeholder stays in the text. The unknown
  // key that follows leaves the text as it was.
  The<Localise>("hidden").SetKey("HELLO");
  The<Localise>("hidden").SetKey("UNKNOWN");
  EXPECT_THAT(Client().Texts(), testing::ElementsAre("Hallo Bo", "Hallo {player}", "Mine"));

  The<Localise>("a").SetEnabled(false);
  // A key set while the component is off takes effect when it is switched on again.
  The<Localise>("a").SetKey("YES");
  The<Localise>("a").SetEnabled(true);
  EXPECT_EQ(Client().TextOf("a"), "Ja");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
