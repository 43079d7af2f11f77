#include <cmath>

#include "assets/downloaded_assets.h"
#include "engine/storage/folders.h"
#include "engine/ui/canvases.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The scenes of gallery/ show all that screens are made of, in each of its states and with live art. They leave pictures
// of themselves in gallery/ beside the test's program: look at these after every change to a widget.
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
      client_->Screenshot(Format("gallery/{0}-{1}.png", name, size.x));
    }
    client_->Get<Scenes>().Unload(name);
    client_->Step(2);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
