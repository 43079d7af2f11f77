/*
 * Checks what a material does to an image and who shares it. Materials come from files, and images
 * that name the same file share one until OwnMaterial or BuildMaterial gives an image its own. The
 * tests show a red picture, change values and look at the pixel in the middle, or ask the
 * materials directly.
 */
#include "engine/ui/material.h"

#include "engine/content/assets.h"
#include "engine/ui/image.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// As a tile of the game would fade.
struct FadingImage final : Image {
  // The material may be null, so there is a default to start from. It is copied before the value
  // is set, because other images may use the same one.
  Shared<const Material> BuildMaterial(const Shared<const Material>& material) override {
    const auto own = material ? std::make_shared<Material>(*material) : std::make_shared<Material>();
    own->Set("_Multiplier", multiplier);
    return own;
  }
  // The share of the colour that is taken away: 0 leaves the picture as it is, 1 makes it black.
  float multiplier = 0;
};

class MaterialTest : public StageTest {
 protected:
  MaterialTest() {
    install_ = [](Installation& game) { game.Components<FadingImage>(); };
    Write("art/red.svg", R"(<svg width="100" height="100"><path d="M0 0H100V100H0Z" fill="#F00"/></svg>)");
  }
  Pixel Middle() {
    Client().Step(2);
    return Client().PixelAt(135, 240);
  }
};

TEST_F(MaterialTest, AFileSaysWhatAnImageLooksLike) {
  // A colour multiplies red: 0x80 leaves 128. One that covers is laid over it by its alpha
  // instead: 0x80 is about half, giving 127 red and 128 blue, and alpha 0 changes nothing. Without
  // saturation, red becomes a grey of 0.299 x 255 = 76. A multiplier of 0.8 leaves a fifth, 51. A
  // mask offset of 0.6 hides the middle of the picture, 0.4 does not.
  const std::pair<const char*, Pixel> cases[] = {
      {"<Material/>", Pixel::Of(255, 0, 0)},
      {"<Material><values key='_Desaturate'>1</values></Material>", Pixel::Of(76, 76, 76)},
      {"<Material colour='#80FFFF'/>", Pixel::Of(128, 0, 0)},
      {"<Material covers='true' colour='#0000FF80'/>", Pixel::Of(127, 0, 128)},
      {"<Material covers='true' colour='#FFFFFF00'/>", Pixel::Of(255, 0, 0)},
      {"<Material><values key='_TintColor'>#33FFFF</values></Material>", Pixel::Of(51, 0, 0)},
      {"<Material effectTexture='art/red'/>", Pixel::Of(255, 0, 0)},
      {"<Material effectTexture='art/shapes/plate'><values key='_EffectColour'>#00FF00</values></Material>",
       Pixel::Of(0, 255, 0)},
      {"<Material><values key='_Multiplier'>0.8</values></Material>", Pixel::Of(51, 0, 0)},
      {"<Material><values key='_MaskOffset'>0.6</values></Material>", Pixel::Of(0, 0, 0)},
      {"<Material><values key='_MaskOffset'>0.4</values></Material>", Pixel::Of(255, 0, 0)},
  };
  int number = 0;
  for (const auto& [file, colour] : cases) {
    // A new name in each round keeps a material read earlier from standing in for this one.
    const std::string name = Format("art/look{0}", number++);
    Write(name + ".xml", file);
    Show(Format("<image name='x' size='400 400' sprite='art/red' material='{0}'/>", name));
    const Pixel seen = Middle();
    // The differences of the three channels may add up to 2, which leaves room for rounding.
    EXPECT_LE(std::abs(seen.red - colour.red) + std::abs(seen.green - colour.green) + std::abs(seen.blue - colour.blue),
              2)
        << file;
    Object("x").Destroy();
  }
}

TEST_F(MaterialTest, KeepsValuesOfAnyNameAndChangesNoOtherImage) {
  Write("art/look.xml", "<Material><values key='_Strange'>3</values></Material>");
  Show(
      R"(<image name="a" sprite="art/red" material="art/look"/><image name="b" sprite="art/red" material="art/look"/>)");
  // The first call makes the copy and later ones return the same object, so this reference stays
  // good for the checks below. Image b keeps the material from the file.
  Material& own = The<Image>("a").OwnMaterial();
  own.Set("Colour01", Colour{0, 1, 0, 1});
  EXPECT_EQ(own.Number("_Strange"), 3);
  EXPECT_EQ(own.ColourOf("Colour01"), (Colour{0, 1, 0, 1}));
  // The name holds a colour and no number, so the fallback comes back.
  EXPECT_EQ(own.Number("Colour01", 7), 7);
  EXPECT_EQ(&The<Image>("a").OwnMaterial(), &own);
  EXPECT_EQ(The<Image>("b").SharedMaterial()->ColourOf("Colour01"), Colour());

  // The copied image must not hang on to the material of its source: the 4 written afterwards does
  // not reach it, and it keeps 3.
  Object("canvas").AddCopy(Object("a"), {.active = false});
  The<Image>("a").OwnMaterial().Set("_Strange", 4);
  EXPECT_EQ(Object("canvas").Children().back()->GetComponent<Image>()->SharedMaterial()->Number("_Strange"), 3);
}

TEST_F(MaterialTest, ADerivedImageBuildsItsOwnWhenItHasAnotherPictureOrIsShown) {
  Show("<object name='x' size='400 400'><FadingImage sprite='art/red'/></object>");
  FadingImage& image = The<FadingImage>("x");
  EXPECT_EQ(Middle().red, 255);
  // Writing the field tells the image nothing, and a new colour does not make it build its
  // material again, so red stays. Switching the object off and on does, and the multiplier of 1
  // then turns it black.
  image.multiplier = 1;
  image.SetColour({1, 1, 1, 0.99f});
  EXPECT_GT(Middle().red, 200);
  Object("x").SetActive(false);
  Object("x").SetActive(true);
  EXPECT_EQ(Middle().red, 0);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
