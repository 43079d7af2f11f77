/*
 * Checks how the asset loader turns streams of cached files into sprites, meshes, texts, textures
 * and materials. A test lets a file arrive in the fake downloads, Settle runs frames until the
 * worker and the main loop have dealt with it, and recordings hold what the streams gave. Files
 * from ArriveRemotely load through the fake HTTP instead, so a test decides when and in which
 * order those loads end. The loader shares a loaded asset among its listeners and destroys it once
 * it is replaced or no longer wanted.
 */
#include "assets/asset_loader_service.h"

#include "engine/loop/main_loop.h"
#include "support/asset_files.h"
#include "support/container_of.h"
#include "support/fake_http.h"
#include "support/frames.h"
#include "support/log_book.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

using Sprites = Recording<Shared<const Sprite>>;

class AssetLoaderTest : public testing::Test {
 protected:
  AssetLoaderTest() {
    const auto tinted = std::make_shared<Material>();
    tinted->colour = {1, 0, 0};
    options_.sprite_configs = {{AssetType::ClanIcon, "icons/{0}.png", placeholder_}};
    options_.texture_material_asset_configs = {{AssetType::CharacterTexture, "{0}.ktx", tinted}};
    ContainerOf<const AssetLoaderOptions, IAssetDownloadService, IGameLogger, IHttpClient, Workers>(
        options_, downloads_, log_, http_, workers_)
        .Inject(loader_);
  }

  Observable<Shared<const Sprite>> Icon(const std::string& id) { return loader_.GetSprite(id, AssetType::ClanIcon); }

  // Until all that is under way has been loaded.
  void Settle() {
    for (int round = 0; round < 4; ++round) {
      // Each round queues an empty job and runs frames until it has come back, behind the jobs
      // queued earlier. Several rounds are needed because one finished load can start the next.
      const Recording done(workers_.Run([] {}));
      ASSERT_TRUE(RunFramesUntil(loop_, [&] { return done.is_completed; }));
    }
  }

  // These load when the test answers their request.
  void ArriveRemotely(const std::string& id, const std::string& etag = "1") {
    downloads_.files["icons/" + id + ".png"].OnNext({"file:" + id, etag});
  }

  std::string Requested() const {
    std::string ids;
    // Cuts off "file:", which leaves the ids in the order of their requests, such as abcd.
    for (const FakeHttp::Exchange& exchange : http_.sent) ids += exchange.request.address.substr(5);
    return ids;
  }

  // No path pattern is configured for this type, so its ids serve as paths themselves.
  static constexpr AssetType plain = AssetType::LocalisationSet;
  MainLoop loop_;
  WorkerThread workers_;
  LogBook log_;
  FakeHttp http_;
  FakeDownloads downloads_;
  const Shared<const Sprite> placeholder_ = std::make_shared<Sprite>(std::make_shared<Texture>(Pixels(1, 1)));
  AssetLoaderOptions options_;
  AssetLoaderService loader_;
};

TEST_F(AssetLoaderTest, AllShareOneSpriteUntilAFrameAfterTheLastHasLeft) {
  Sprites first(Icon("a")), second(Icon("a"));
  Settle();
  EXPECT_THAT(first.values, ElementsAre(placeholder_));
  downloads_.Arrive("icons/a.png", PngOf(3, 2));
  Settle();
  const Shared<const Sprite> sprite = first.values.at(1);
  EXPECT_EQ(sprite->Size(), (Vec2{3, 2}));
  EXPECT_EQ(sprite->name, "icons/a.png");

  first.subscription.Dispose();
  second.subscription.Dispose();
  // On leaving, the listener gets the placeholder back and then the end, so it is not left with a
  // sprite that is about to be destroyed.
  EXPECT_THAT(second.values, ElementsAre(placeholder_, sprite, placeholder_));
  EXPECT_TRUE(second.is_completed);
  // This listener comes before a frame has run, so the sprite still lives and is given directly,
  // without the placeholder first.
  Sprites third(Icon("a"));
  Settle();
  EXPECT_THAT(third.values, ElementsAre(sprite));

  third.subscription.Dispose();
  EXPECT_TRUE(sprite->GetTexture());
  loop_.RunFrame();
  EXPECT_FALSE(sprite->GetTexture());
  EXPECT_FALSE(downloads_.files["icons/a.png"].HasObservers());

  const Sprites anew(Icon("a"));
  Settle();
  EXPECT_TRUE(anew.values.at(1)->GetTexture());
}

TEST_F(AssetLoaderTest, WhereNoneHasBeenChosenThePlaceholderStandsAndNothingIsAskedFor) {
  options_.sprite_configs.push_back({AssetType::ProfileBanner, "banners/{0}.png", nullptr});
  const Sprites none(Icon("")), without_placeholder(loader_.GetSprite("", AssetType::ProfileBanner));
  Settle();
  EXPECT_THAT(none.values, ElementsAre(placeholder_));
  EXPECT_THAT(without_placeholder.values, IsEmpty());
  EXPECT_THAT(downloads_.files, IsEmpty());
}

TEST_F(AssetLoaderTest, ANewVersionTakesThePlaceOfTheOldOneWhichIsThenDestroyed) {
  const Sprites shown(Icon("a"));
  // The second file has another width but the same etag, so it is not loaded; widths 1 and 3 are.
  // With the placeholder that makes three values, to which the empty entry and the damaged file
  // below add none.
  for (const auto& [width, etag] : {std::pair(1, "1"), {2, "1"}, {3, "2"}}) {
    downloads_.Arrive("icons/a.png", PngOf(width), etag);
    Settle();
  }
  downloads_.files["icons/a.png"].OnNext({});
  downloads_.Arrive("icons/a.png", "damaged", "3");
  Settle();
  ASSERT_THAT(shown.values, SizeIs(3));
  EXPECT_TRUE(placeholder_->GetTexture());
  EXPECT_FALSE(shown.values[1]->GetTexture());
  EXPECT_EQ(shown.values[2]->GetTexture()->Size().x, 3);
}

TEST_F(AssetLoaderTest, AnOldVersionThatLoadsSlowlyDoesNotReplaceTheNewOne) {
  const Sprites shown(Icon("a"));
  ArriveRemotely("a", "1");
  Settle();
  ArriveRemotely("a", "2");
  http_.sent.at(1).Answer(PngOf(2));
  // The request for version 1 is answered last, and its picture of width 1 must not displace the
  // newer one.
  http_.sent.at(0).Answer(PngOf(1));
  Settle();
  EXPECT_EQ(shown.values.back()->Size().x, 2);
}

TEST_F(AssetLoaderTest, FourLoadAtATimeAndOfThoseThatWaitOnlyWhatIsStillOrAgainWanted) {
  std::map<char, Sprites> tiles;
  for (const char id : std::string("abcdefg")) {
    ArriveRemotely({id});
    tiles.emplace(id, Icon({id}));
  }
  Settle();
  EXPECT_EQ(Requested(), "abcd");
  // The request for "a" is already out and keeps its slot until it is answered; otherwise "g"
  // would be asked for before "f" returns. "e" and "f" were still waiting and lose their turn,
  // which "f" regains ahead of "g".
  for (const char id : {'a', 'e', 'f'}) tiles.erase(id);
  Settle();
  const Sprites again(Icon("f"));
  Settle();

  const int textures = Texture::LiveCount();
  http_.sent[0].Answer(PngOf(1));
  http_.sent[1].Refuse("gone");
  Settle();
  EXPECT_EQ(Requested(), "abcdfg");
  // The picture of "a" arrived with nobody left to want it, so no texture may remain.
  EXPECT_EQ(Texture::LiveCount(), textures);
  http_.sent[4].Answer(PngOf(5));
  Settle();
  EXPECT_EQ(again.values.back()->Size().x, 5);
}

TEST_F(AssetLoaderTest, MeshesTextsTexturesAndMaterialsAreLoadedToo) {
  downloads_.Arrive("mesh", "v 1 2 3\nf 1 1 1");
  downloads_.Arrive("text", "\xEF\xBB\xBFHello");
  // Four bytes make a pixel: eight for the level of 2 by 1 pixels, four for that of 1 by 1.
  downloads_.Arrive("a.ktx", KtxOf(0x1908, 2, 1, {"abcdefgh", "abcd"}));
  const Recording mesh(loader_.GetMesh("mesh", plain));
  const Recording text(loader_.GetTextAsset("text", plain));
  const Recording texture(loader_.GetTexture("a.ktx", plain));
  Recording material(loader_.GetTextureMaterial("a", AssetType::CharacterTexture));
  Settle();
  // The one vertex of the file serves all three corners of the face, and its x is negated on
  // loading: 1 becomes -1.
  EXPECT_EQ(mesh.values.at(0)->positions.at(2), Vec3(-1, 2, 3));
  EXPECT_EQ(text.values.at(0)->text, "Hello");
  EXPECT_EQ(texture.values.at(0)->Render(1, 1).At(0, 0), Pixel::Of('a', 'b', 'c', 'd'));
  EXPECT_FALSE(material.values.at(0)->main_texture);
  // The second value keeps the configured colour and has the loaded texture; the first came before
  // there was one.
  EXPECT_EQ(material.values.at(1)->colour, (Colour{1, 0, 0}));
  EXPECT_EQ(material.values.at(1)->main_texture->Size(), (Vec2{2, 1}));

  material.subscription.Dispose();
  downloads_.Arrive("text", "Again");
  Settle();
  EXPECT_TRUE(material.values.at(1)->main_texture->IsDestroyed());
  EXPECT_EQ(text.values.at(1)->text, "Again");
}

TEST_F(AssetLoaderTest, BadFilesAreLoggedByTheirNameAndTheStreamsGoOn) {
  const std::pair<std::string, const char*> pictures[] = {
      {"", "File format not supported."},
      {"GIF89a", "File format not supported."},
      {KtxOf(0x1234, 1, 1, {"abcd"}), "File format not supported."},
      {KtxOf(0x1908, 9, 9, {"abcd"}), "A level of the texture is too short"},
      {PngOf(50, 50).substr(0, 60), "LoadImage failed to load texture."},
  };
  const Sprites shown(Icon("a"));
  for (const auto& [bytes, message] : pictures) {
    // Three of the messages are alike, so the size goes into the etag as well: an etag seen before
    // would not be loaded again.
    downloads_.Arrive("icons/a.png", bytes, ToText(bytes.size()) + message);
    Settle();
    EXPECT_THAT(log_.Take(), ElementsAre(StartsWith(Format("Unable to load texture. Error: {0}", message)),
                                         testing::MatchesRegex("Unable to load sprite. Error: .*icons/a.png.*")));
  }
  EXPECT_THAT(shown.values, ElementsAre(placeholder_));
  EXPECT_FALSE(shown.HasEnded());

  // Listens until the work has settled, expects neither a value nor an end, and returns the first
  // line logged.
  const auto logged = [&](const auto& stream) {
    const Recording heard(stream);
    Settle();
    EXPECT_THAT(heard.values, IsEmpty());
    EXPECT_FALSE(heard.HasEnded());
    return log_.Take().at(0);
  };
  downloads_.Arrive("bad", "f 1 2 3");
  downloads_.files["gone"].OnNext({"/no/such/file", "1"});
  EXPECT_THAT(logged(loader_.GetMesh("bad", plain)), HasSubstr("refers to number 1 of 0. ('bad')"));
  EXPECT_THAT(logged(loader_.GetMesh("gone", plain)), StartsWith("Failed to load mesh. Error: File failed to open"));
  EXPECT_THAT(logged(loader_.GetTexture("gone", plain)),
              StartsWith("Unable to load texture. AssetPath: '/no/such/file'"));
  EXPECT_THAT(logged(loader_.GetTextAsset("gone", plain)), StartsWith("Unable to load text asset. Error: "));
  EXPECT_EQ(logged(loader_.GetSprite("", plain)), "Unable to resolve asset path. Invalid parameters.");
}

TEST_F(AssetLoaderTest, ItsEndLeavesNothingBehindAndTakesNothingAway) {
  const std::size_t waiting = loop_.WaitingCount();
  downloads_.Arrive("icons/a.png", PngOf(1));
  ArriveRemotely("b");
  Sprites loaded(Icon("a")), loading(Icon("b"));
  Settle();
  const Sprites fresh(Icon("c"));
  loader_.Dispose();
  loaded.subscription.Dispose();
  EXPECT_EQ(loop_.WaitingCount(), waiting);
  EXPECT_FALSE(http_.sent.at(0).IsAwaited());
  // The loader ended before the last listener left, so the texture is no longer destroyed with
  // that leaving.
  EXPECT_TRUE(loaded.values.at(1)->GetTexture());
  // After the end a new listener gets nothing, not even the placeholder.
  EXPECT_THAT(Sprites(Icon("a")).values, IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
