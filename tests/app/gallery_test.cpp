#include <cmath>

#include "assets/downloaded_assets.h"
#include "engine/storage/folders.h"
#include "engine/ui/canvases.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The scenes of gallery/ show all that screens are made of, in each of its states and with live art. They leave
// pictures of themselves in gallery/ beside the test's program: look at these after every change to a widget.
class GalleryTest : public GameTest {
 protected:
  GalleryTest() {
    copy(Folders::Find().packaged, content_.Path(), std::filesystem::copy_options::recursive);
    copy(TAMSIC_GALLERY, content_.Path() / "scenes", std::filesystem::copy_options::recursive);
  }

  void Open(const std::string& scene) {
    client_->Get<Scenes>().LoadAtOnce(scene, {.parent = client_->Get<Scenes>().Find("Entry")});
    client_->StepUntil([&] {
      return std::ranges::none_of(client_->Get<Stage>().FindAll<DownloadedSprite>(), [](DownloadedSprite* picture) {
        const auto sprite = picture->Object().GetComponent<Image>()->GetSprite();
        return !sprite || sprite->name.starts_with("art/placeholders");
      });
    });
  }

  static float Luminance(Colour colour) {
    const auto linear = [](float channel) {
      return channel <= 0.04045f ? channel / 12.92f : std::pow((channel + 0.055f) / 1.055f, 2.4f);
    };
    return 0.2126f * linear(colour.red) + 0.7152f * linear(colour.green) + 0.0722f * linear(colour.blue);
  }

  // Between the colour of a text and what is seen just around its letters.
  static float ContrastOf(const Canvases::Shown& shown, const Pixels& screen) {
    const Rect& rect = shown.graphic->Object().GetRect();
    const Vec2 block = shown.graphic->As<Text>()->Block().size;
    Colour around = {0, 0, 0, 1};
    int count = 0;
    for (const float x : {-0.5f, -0.25f, 0.f, 0.25f, 0.5f}) {
      for (const float y : {-0.5f, 0.5f}) {
        const auto point = shown.projection.ToScreen(Vec3(rect.Centre() + block * Vec2{x, y}));
        if (!point || !Rect{{}, Vec2::Of(screen.width, screen.height)}.Contains(*point)) continue;
        const Pixel pixel = screen.At(static_cast<int>(point->x), screen.height - 1 - static_cast<int>(point->y));
        around.red += static_cast<float>(pixel.red) / 255;
        around.green += static_cast<float>(pixel.green) / 255;
        around.blue += static_cast<float>(pixel.blue) / 255;
        ++count;
      }
    }
    if (count == 0) return 21;
    const Colour below = {around.red / count, around.green / count, around.blue / count};
    const Colour seen = {Lerp(below.red, shown.colour.red, shown.colour.alpha),
                         Lerp(below.green, shown.colour.green, shown.colour.alpha),
                         Lerp(below.blue, shown.colour.blue, shown.colour.alpha)};
    const auto [dark, light] = std::minmax({Luminance(seen), Luminance(below)});
    return (light + 0.05f) / (dark + 0.05f);
  }

  void ExpectReadable(std::string_view scene) {
    const Pixels screen = client_->GetEngine().Capture();
    for (const Canvases::Shown& shown : client_->Get<Canvases>().Collect()) {
      const Text* const text = shown.graphic->As<Text>();
      if (!text || text->GetText().empty() || text->Object().GetScene()->Name() != scene) continue;
      EXPECT_GE(ContrastOf(shown, screen), 3) << text->Object().Path() << ": " << text->GetText();
    }
  }

  const TemporaryFolder content_;
};

TEST_F(GalleryTest, EverythingCanBeReadInEveryWindow) {
  Launch({}, content_.Path());
  Reach("To battle");
  for (const auto& file : std::filesystem::directory_iterator(TAMSIC_GALLERY)) {
    const std::string name = file.path().stem();
    Open(name);
    for (const Vec2 size : {Vec2{540, 960}, Vec2{960, 540}}) {
      client_->SetWindowSize(size);
      client_->StepFor(2s);
      ExpectReadable(name);
      client_->Screenshot(Format("gallery/{0}-{1}.png", name, size.x));
    }
    client_->Get<Scenes>().Unload(name);
    client_->Step(2);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
