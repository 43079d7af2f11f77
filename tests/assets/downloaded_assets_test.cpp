/*
 * Checks that a downloaded picture reaches the image, raw image or mesh renderer that shows it,
 * and that its texture is released once nobody asks for it. The fixture binds a fake download
 * service and hands it two pictures. A test then shows markup, steps the client until the picture
 * has arrived and looks at the neighbouring components.
 */
#include "assets/downloaded_assets.h"

#include "assets/install.h"
#include "engine/layout/aspect_ratio_fitter.h"
#include "engine/space/mesh_renderer.h"
#include "engine/ui/image.h"
#include "support/asset_files.h"
#include "support/log_book.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class DownloadedAssetsTest : public StageTest {
 protected:
  DownloadedAssetsTest() {
    install_ = [this](Installation& game) {
      InstallAssets(game);
      game.Instance<IAssetDownloadService*>(&downloads_);
      game.Instance<IGameLogger*>(&log_);
    };
    downloads_.Arrive("ClanIcon/a.png", PngOf(6, 2), "1", "file://");
    downloads_.Arrive("CharacterTexture/a.png", PngOf(3, 2));
  }

  FakeDownloads downloads_;
  LogBook log_;
};

TEST_F(DownloadedAssetsTest, ASpriteIsShownForAsLongAsItIsAskedFor) {
  Show(R"(<picture name="p" assetType="ClanIcon" assetId="a" updateAspectRatio="true"><AspectRatioFitter/></picture>)");
  EXPECT_EQ(Client().SpriteOf("p"), "art/placeholders/icon");
  Client().StepUntil([&] { return Client().SpriteOf("p") == "ClanIcon/a.png"; });
  // The picture is 6 by 2, so the ratio is 6 / 2 = 3.
  EXPECT_EQ(The<AspectRatioFitter>("p").AspectRatio(), 3);
  // Held here so that the sprite object outlives its component and can still be asked whether its
  // texture is there.
  const Shared<const Sprite> sprite = The<Image>("p").GetSprite();
  DownloadedSprite& picture = The<DownloadedSprite>("p");

  picture.SetAsset("", AssetType::ClanIcon, /*hide_if_empty_or_null=*/true);
  EXPECT_FALSE(The<Image>("p").IsEnabled());
  picture.SetAsset("", AssetType::ClanIcon);
  EXPECT_TRUE(The<Image>("p").IsEnabled());
  EXPECT_EQ(Client().SpriteOf("p"), "art/placeholders/icon");
  picture.SetAsset("a", AssetType::ClanIcon, true);
  // No step has passed since the asset was dropped, so the very same sprite is back at once.
  EXPECT_EQ(The<Image>("p").GetSprite(), sprite);
  Client().Step(2);
  EXPECT_TRUE(sprite->GetTexture());

  Object("p").Destroy();
  Client().Step(2);
  EXPECT_FALSE(sprite->GetTexture());
}

TEST_F(DownloadedAssetsTest, TexturesAndMaterialsWithoutAPlaceholderLeaveNothingBehind) {
  Show(R"(<object name="raw"><DownloadedTexture updateAspectRatio="true"/><AspectRatioFitter/></object>
          <object name="mesh"><DownloadedMaterialTexture/></object>)");
  for (const char* name : {"raw", "mesh"}) The<DownloadedAsset>(name).SetAsset("a", AssetType::CharacterTexture);
  Client().StepUntil([&] { return The<RawImage>("raw").GetTexture() && The<MeshRenderer>("mesh").SharedMaterial(); });
  // The texture is 3 by 2, and 3 / 2 = 1.5.
  EXPECT_EQ(The<AspectRatioFitter>("raw").AspectRatio(), 1.5f);
  EXPECT_EQ(The<MeshRenderer>("mesh").SharedMaterial()->main_texture->name, "CharacterTexture/a.png");

  for (const char* name : {"raw", "mesh"}) The<DownloadedAsset>(name).UnloadResources();
  EXPECT_FALSE(The<RawImage>("raw").GetTexture());
  EXPECT_FALSE(The<MeshRenderer>("mesh").SharedMaterial());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
