/*
 * Checks that a loader finds assets and scenes by name in their bundles, and what it gives back
 * when a step fails. The tests write bundle files, ask the loader and compare the result with the
 * lines in the log book, which tell how far it got.
 */
#include "foundation/scenes/asset_loader.h"

#include "engine/audio/sound.h"
#include "engine/scene/template.h"
#include "support/log_book.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;

class AssetLoaderTest : public StageTest {
 protected:
  AssetLoaderTest() {
    install_ = [this](Installation& game) {
      game.Instance(&log_).As<IGameLogger>();
      game.Single<AssetLoader>().As<IAssetLoader>();
    };
  }

  LogBook log_;
};

TEST_F(AssetLoaderTest, GivesTheAssetOrTheDefaultAndSaysWhy) {
  IAssetLoader& loader = Get<IAssetLoader>();
  const auto silence = std::make_shared<const Sound>();
  const auto load = [&](std::string_view path) { return loader.LoadAsset<Sound>(path, silence); };
  EXPECT_EQ(load("CHAR_0009"), silence);
  // The first name has no descriptor. This one has, but its bundle cardpack1 does not exist yet.
  EXPECT_EQ(load("CHAR_0001"), silence);
  Write("AssetBundles/cardpack1/CHAR_0001.xml", "<Sound><tone length='2'/></Sound>");
  // The earlier failure is not remembered: once the file is there, the same name loads.
  EXPECT_EQ(load("CHAR_0001")->Length(), 2);
  EXPECT_THAT(log_.Take(), ElementsAre("AssetLoader::LoadAsset: Asset descriptor not found.",
                                       "AssetLoader::LoadAssetBundle: AssetBundle could not be loaded: cardpack1"));
  // The bundle is cached by now but lacks this asset, so the default comes back again.
  EXPECT_EQ(load("CHAR_0002"), silence);
  EXPECT_THAT(log_.Take(LogLevel::Info),
              ElementsAre("AssetLoader::LoadAsset( CHAR_0002 )", "AssetLoader::LoadAssetBundle( cardpack1 )",
                          "AssetLoader::LoadAssetBundle: Bundle is found in the cache: cardpack1",
                          "AssetLoader::LoadAsset: Asset could not be loaded: 'CHAR_0002' of type 'Sound'"));
}

TEST_F(AssetLoaderTest, LoadsAnotherSceneBesideTheOpenOnesOrInTheirPlace) {
  Write("AssetBundles/samplescene/scenes/SampleScene.xml", "<scene><canvas><label text='sample'/></canvas></scene>");
  Write("AssetBundles/samples/SampleTemplate.xml", "<object/>");
  Show("<label text='open'/>");
  IAssetLoader& loader = Get<IAssetLoader>();
  EXPECT_FALSE(loader.LoadScene("Unlisted", LoadSceneMode::Single));
  // This name leads to a bundle that holds a template and no scene. The open scene has to survive
  // the failed call, although Single would replace it.
  EXPECT_FALSE(loader.LoadScene("SampleTemplate", LoadSceneMode::Single));
  EXPECT_THAT(log_.Take(), Contains("AssetLoader::LoadScene: the AssetBundle is not a scene bundle: samples"));

  EXPECT_EQ(loader.LoadScene("SampleScene", LoadSceneMode::Additive)->Name(), "SampleScene");
  Client().Step();
  EXPECT_THAT(Client().Texts(), ElementsAre("open", "sample"));
  // Single also closes the copy opened before, so "sample" appears once, and the reference must
  // point to the new scene.
  const Ref<Scene> alone = loader.LoadScene("SampleScene", LoadSceneMode::Single);
  Client().Step();
  EXPECT_TRUE(alone);
  EXPECT_THAT(Client().Texts(), ElementsAre("sample"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
