/*
 * Checks texts with markup, pictures, gradients and measuring, and how a layout sizes them.
 * Colours are read from the whole screen as a set of letters, while TextOf gives back what a
 * player would read, with a picture as its name in brackets. Broken markup and text that comes
 * from a player must show up letter by letter and have no effect.
 */
#include "engine/ui/text.h"

#include <set>

#include "engine/content/assets.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/localise.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// Gives for any parameter a text with a complete tag and a lone bracket, as a player might choose
// for a name.
struct Opponent final : Component, IParameterProvider {
  std::optional<std::string> GetParameterValue(std::string_view) override { return "<color=#FF0000>Bo</color> <3"; }
};

class TextTest : public StageTest {
 protected:
  TextTest() {
    install_ = [](Installation& game) { game.Components<Opponent>(); };
    Write("art/coin.svg", R"(<svg width="80" height="40"><path d="M0 0H80V40H0Z" fill="#FF0"/></svg>)");
    Write("art/fist.svg", R"(<svg width="40" height="40"><path d="M0 0H40V40H0Z" fill="#FFF"/></svg>)");
    // Pictures in a set can be found by their index, counted from 0 in the order of the file:
    // ranged is 0 and melee 1.
    Write("tables/signs.xml", R"(<TextPictures>
      <picture name="coins" sprite="art/coin"/>
      <picture set="stats" name="ranged" sprite="art/coin"/>
      <picture set="stats" name="melee" sprite="art/fist" takesTextColour="true"/></TextPictures>)");
    // The inner element adds its settings to the text that the label already has; without them
    // markup is not read.
    Write(
        "widgets/sign.xml",
        R"(<label name="x" height="100" size="80" colour="#FFFFFF"><Text markup="true" pictures="tables/signs"/></label>)");
    Write("texts/languages.json", R"({"English": "en"})");
    Write("texts/English.json", R"({"VERSUS": "<color=#00FF00>{name}</color>"})");
  }

  // Which of the colours can be seen anywhere: Red, Green, Blue, Cyan, Magenta, Yellow, White.
  std::string ColoursSeen() {
    // The set sorts its letters and drops repeats, so expected colours must be in alphabetical
    // order, such as GRW, wherever they are on the screen. Black, the background, is left out.
    Client().Step();
    std::set<char> seen;
    for (const Pixel& pixel : Client().GetEngine().Capture().values) {
      seen.insert(".BGCRMYW"[(pixel.red > 127) * 4 + (pixel.green > 127) * 2 + (pixel.blue > 127)]);
    }
    seen.erase('.');
    return {seen.begin(), seen.end()};
  }
};

TEST_F(TextTest, MarkupColoursLettersAndPutsPicturesBetweenThem) {
  const struct {
    // A closing tag returns to the colour around it, and a tag left open lasts to the end. Quotes
    // may be missing, and a picture in a set is also found by its name alone. The fist stays white
    // within blue markup. An index of 2 lies past the two pictures of its set, so that tag is
    // shown as text.
    const char *text, *colours, *read;
  } cases[] = {
      {"I", "W", "I"},
      {"I<color=#FF0000>I<color=#00FF00FF>I</color></color>", "GRW", "III"},
      {"<color=#FF0000>I</color>", "R", "I"},
      {"12<sprite name=\"coins\">", "WY", "12[coins]"},
      {"<sprite=\"stats\" index=0>", "Y", "[ranged]"},
      {"<color=#0000FF><sprite=stats index=1><sprite name=melee>", "W", "[melee][melee]"},
      // What is broken or unknown is shown as it stands.
      {"<color=red>I</color> <b> < > <", "W", "<color=red>I</color> <b> < > <"},
      {"<sprite name=\"gems\">", "W", "<sprite name=\"gems\">"},
      {"<sprite=\"stats\" index=2>", "W", "<sprite=\"stats\" index=2>"},
  };
  Show("<sign width='1000'/>");
  for (const auto& [text, colours, read] : cases) {
    The<Text>("x").SetText(text);
    EXPECT_EQ(ColoursSeen(), colours) << text;
    EXPECT_EQ(Client().TextOf("x"), read);
  }
}

TEST_F(TextTest, NothingThatAPlayerWritesIsMarkup) {
  // The first label has no markup switched on. In the second, the tag in the translation counts
  // but the one in the parameter does not: the name is green, and red is seen nowhere.
  Show(R"(<label name="plain" y="200" colour="#FFFFFF" text="&lt;color=#FF0000>Al&lt;/color>"/>
          <sign key="VERSUS" width="1000"><Opponent/></sign>)");
  EXPECT_EQ(ColoursSeen(), "GW");
  EXPECT_EQ(Client().TextOf("plain"), "<color=#FF0000>Al</color>");
  EXPECT_EQ(Client().TextOf("x"), "<color=#FF0000>Bo</color> <3");
}

TEST_F(TextTest, AGradientRunsAcrossTheWholeText) {
  // Two full blocks give a solid area, so the sampled points lie on ink. The upper left corner is
  // not given; it is the one place where green is expected.
  Show(R"(<label name="x" height="240" size="200" text="&#x2588;&#x2588;">
            <Text><gradient topRight="#FF0000" bottomLeft="#0000FF" bottomRight="#000000"/></Text></label>)");
  Client().Step();
  // Half the size in units, at four units to the pixel, makes an eighth. The points below then run
  // from -1 to 1 across the text, with y upwards.
  const Vec2 half = The<Text>("x").Block().size / 8;
  const auto at = [&](float x, float y) {
    return Client().PixelAt(static_cast<int>(135 + half.x * x), static_cast<int>(240 + half.y * y));
  };
  EXPECT_GT(at(-0.9f, 0.6f).green, at(0.9f, 0.6f).green + 100);
  EXPECT_GT(at(0.9f, 0.6f).red, at(0.9f, -0.6f).red + 100);
  EXPECT_GT(at(-0.9f, -0.6f).blue, at(0.9f, -0.6f).blue + 100);
}

TEST_F(TextTest, AnyTextCanBeMeasuredAlsoInATemplate) {
  Write("items/Message.xml", R"(<label size="40" width="300" text="Mine"/>)");
  // The template's text is on no stage and is const here, so measuring must work without a canvas
  // and must leave its own words alone.
  const Text& text = *Get<Assets>().Get<Template>("items/Message")->Root().GetComponent<Text>();
  const float width = text.WidthOf("one two three");
  EXPECT_GT(width, 200);
  // A line is 1.2 times as high as the letters: 1.2 x 40 = 48. The exact width still fits on one
  // line, and one unit less breaks it into two, 96.
  EXPECT_EQ(text.HeightOf("one two three", width), 48);
  EXPECT_EQ(text.HeightOf("one two three", width - 1), 96);
  EXPECT_LT(text.WidthOf("one two three", 36), width);
  EXPECT_EQ(text.WidthOf(""), 0);
  // An empty text has no line, so it takes no height either.
  EXPECT_EQ(text.HeightOf("", 300), 0);
  EXPECT_EQ(text.GetText(), "Mine");
}

TEST_F(TextTest, LayoutGivesTextsAndImagesWhatTheyNeed) {
  Show(R"(<object name="column" size="400 0">
            <VerticalLayoutGroup controlWidth="true" controlHeight="true"/><ContentSizeFitter vertical="PreferredSize"/>
            <label name="x" size="50" text="one"/><image name="coin" sprite="art/coin"/>
            <plate name="plate"/></object>)");
  // The plate's height is asked for and not written as a number, so a change to its picture does
  // not break the sums below.
  const Vec2 borders = {0, The<Image>("plate").SizesAlong(Axis::Vertical).preferred};
  EXPECT_GT(borders.y, 0);
  EXPECT_THAT(Object("x").GetRect().size, IsNear(Vec2{The<Text>("x").WidthOf("one"), 60}));
  EXPECT_THAT(Object("coin").GetRect().size, IsNear(Vec2{80, 40}));
  // The label takes 1.2 x 50 = 60 and the coin 40, which makes 100 and the plate.
  EXPECT_NEAR(Object("column").GetRect().size.y, 100 + borders.y, 0.01);
  The<Text>("x").SetText("one and two and three and four and five");
  The<Image>("coin").SetSprite(Get<Assets>().Get<Sprite>("art/fist"));
  Client().Step();
  // The longer text is held to the column's 400 units and wraps into three lines of 60. With the
  // fist's 40 that makes 220 and the plate.
  EXPECT_THAT(Object("x").GetRect().size, IsNear(Vec2{400, 180}));
  EXPECT_THAT(Object("coin").GetRect().size, IsNear(Vec2{40, 40}));
  EXPECT_NEAR(Object("column").GetRect().size.y, 220 + borders.y, 0.01);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
