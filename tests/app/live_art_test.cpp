/*
 * Runs the game client against a local cluster and checks by pixels, log lines and cache files how
 * pictures and meshes travel from the asset server to the screen. The client tests put faults in
 * the way with SwitchOn or change files with Publish, then step the client until something turns
 * up. A fault lasts no longer than its Subscription, so where that is declared or disposed decides
 * which requests it hits. The last test starts no client and compares the table of asset locations
 * with the server's catalogue.
 */
#include "assets/asset_loader_options.h"
#include "assets/downloaded_assets.h"
#include "assets/i_base_asset_loader_service.h"
#include "engine/content/assets.h"
#include "engine/space/mesh_renderer.h"
#include "engine/storage/folders.h"
#include "engine/ui/image.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/notices.h"
#include "server/world/store.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::HasSubstr;

class LiveArtTest : public GameTest {
 protected:
  static Art::File Plain(Pixel colour) {
    Pixels pixels(2, 2);
    std::ranges::fill(pixels.values, colour);
    return Art::File::Of(EncodePng(pixels));
  }

  LiveAssetServer& Server() const { return client_->Get<LocalCluster>().GetServer().LiveAssets(); }
  IBaseAssetLoaderService& Loader() const { return client_->Get<IBaseAssetLoaderService>(); }

  // Where nothing lies over it.
  Pixel ColourOfArena() {
    const Vec2 place = client_->PlaceOf("battleArena") + Vec2{74, 20};
    return client_->PixelAt(static_cast<int>(place.x), static_cast<int>(place.y));
  }

  // Being shown is not enough, since the same object shows the placeholder first; the name of its
  // sprite tells the two apart.
  void AwaitArena() {
    client_->StepUntil([&] { return client_->IsShown("battleArena") && client_->SpriteOf("battleArena") == arena_; });
  }

  void AwaitLine(std::string_view fragment) {
    client_->StepUntil([&] { return Logged(fragment) > 0; });
  }

  const std::string arena_ = "SeasonBackground/ARENA_1.png";
  const std::filesystem::path cache_ = home_.Path() / "data/Update";
  const Pixel red_ = Pixel::Of(255, 0, 0), placeholder_ = Pixel::Of(0x1E, 0x24, 0x42);
};

TEST_F(LiveArtTest, APlaceholderTurnsIntoThePictureWhichFollowsTheServerAndComesFromTheCacheNextTime) {
  LaunchAndHold();
  // The delay of an hour keeps the picture away until Dispose, so that the placeholder can be
  // sampled. It has to be switched on before Reach, because the menu asks for the picture on the
  // way.
  Subscription slow = SwitchOn({.kind = Fault::Slow, .path = arena_, .delay = 1h});
  Reach("To war");
  EXPECT_EQ(ColourOfArena(), placeholder_);
  slow.Dispose();
  AwaitArena();
  const Pixel original = ColourOfArena();
  EXPECT_NE(original, placeholder_);

  Launch();
  // Takes the first launch's download out of the log, which would otherwise spoil the count of
  // zero below.
  TakeLog();
  Reach("To war");
  AwaitArena();
  EXPECT_EQ(ColourOfArena(), original);
  EXPECT_EQ(Logged("AssetDownloadService: Downloading '" + arena_), 0);

  Server().Publish(arena_, Plain(red_));
  // No launch lies between here and the red picture: the running client has to notice the new file
  // by itself, and this step carries its clock on by a quarter of an hour.
  client_->Step(1, 15min);
  client_->StepUntil([&] { return ColourOfArena() != original; });
  EXPECT_EQ(ColourOfArena(), red_);
}

TEST_F(LiveArtTest, APackagedFolderServesWithoutANetwork) {
  const TemporaryFolder content;
  // WritePackage puts files into the folder, so it works on a copy and leaves the packaged content
  // alone.
  copy(Folders::Find().packaged, content.Path(), std::filesystem::copy_options::recursive);
  Art::WritePackage({{arena_, Plain(red_)}}, content.Path() / "LiveAssets");
  const std::string overrides =
      R"({"clusters":{"local":{"api":"http://127.0.0.1:1","updatesUrl":"http://127.0.0.1:1"}}})";
  Launch({.config_overrides = {{overrides}}}, content.Path());
  client_->Tolerate("");
  Reach("No connection");

  const Recording sprites(Loader().GetSprite("ARENA_1", AssetType::SeasonBackground));
  // The first value of the recording is passed over; the second is the one that must be the
  // packaged picture.
  client_->StepUntil([&] { return sprites.values.size() > 1; });
  EXPECT_EQ(sprites.values[1]->GetTexture()->Render(1, 1).At(0, 0), red_);
}

TEST_F(LiveArtTest, ALaterLaunchDoesNotNeedTheServerOfThePictures) {
  LaunchIntoMenu();
  AwaitArena();
  LaunchAndHold();
  client_->Tolerate("AssetRequestError");
  // The first launch has filled the cache. From here on requests for pictures get an error page,
  // so the arena must come from the cache.
  const Subscription down = SwitchOn({.kind = Fault::ErrorPage, .path = "/LiveAssets/"});
  Reach("To war");
  AwaitArena();
}

TEST_F(LiveArtTest, WhateverTheServerDoesThePlaceholderStaysAndTheCacheIsWhole) {
  LaunchIntoMenu();
  AwaitArena();
  // The path on the server, as opposed to the id that SetAsset takes: "OAK" gives
  // ClanIcon/CLAN_OAK.png, while the asset is called CLAN_OAK.
  const auto icon = [](const char* id) { return Format("ClanIcon/CLAN_{0}.png", id); };
  // Three icons fail in three ways: KITE is withdrawn, TOWER is replaced while its download is
  // under way, and OAK is cut off.
  Server().Publish(icon("KITE"), std::nullopt);
  Subscription slow = SwitchOn({.kind = Fault::Slow, .path = icon("TOWER"), .delay = 1h});
  const Subscription cut = SwitchOn({.kind = Fault::CutOff, .path = icon("OAK")});
  std::vector<DownloadedSprite*> pictures;
  for (const char* const id : {"CLAN_KITE", "CLAN_TOWER", "CLAN_OAK"}) {
    SceneObject& object = client_->Find("tabs").AddCopy(*client_->Get<Assets>().Get<Template>("widgets/picture"));
    pictures.push_back(object.GetComponent<DownloadedSprite>());
    pictures.back()->SetAsset(id, AssetType::ClanIcon);
  }
  // The request must have begun before the file changes, so that the change falls into the middle
  // of the download.
  AwaitLine("Downloading '" + icon("TOWER"));
  Server().Publish(icon("TOWER"), Plain(red_));
  slow.Dispose();
  AwaitLine(icon("OAK") + "\" Etag");

  EXPECT_THAT(client_->TakeErrors(),
              testing::ElementsAre(HasSubstr("Possible asset missing"), HasSubstr("Possible asset etag mismatch"),
                                   HasSubstr("Unknown network error")));
  for (DownloadedSprite* const picture : pictures) {
    EXPECT_EQ(picture->Object().GetComponent<Image>()->GetSprite()->name, "art/placeholders/icon");
  }
  // Destroys the client before looking into its cache, so that it can no longer write there. The
  // arena picture shows that the cache was in use, without which the absence of the icons would
  // prove nothing.
  client_.reset();
  EXPECT_THAT(ListFiles(cache_), Contains(cache_ / arena_));
  for (const char* const id : {"KITE", "TOWER", "OAK"}) EXPECT_FALSE(exists(cache_ / icon(id)));
}

TEST_F(LiveArtTest, ADamagedManifestHoldsUpTheLaunchAndDamagedFilesOnlyThemselves) {
  LaunchAndHold();
  const std::string mesh = "TraitMesh/LEVEL_0.obj";
  // Fifty bytes hold the PNG signature (8) and the header chunk (25) and then break off, so the
  // file begins like a picture but cannot be decoded. The mesh below has a face over vertices 1 to
  // 3 and defines none of them.
  Server().Publish(arena_, Art::File::Of(Plain(red_).make().substr(0, 50)));
  Server().Publish(mesh, Art::File::Of("f 1 2 3"));
  // Only one answer is spoilt, so the attempt that follows "Continue" gets a proper manifest.
  const Subscription nonsense = SwitchOn({.kind = Fault::Nonsense, .path = "Manifest.json", .times = 1});
  Reach("Something went wrong");
  EXPECT_THAT(client_->TakeErrors(), Contains(HasSubstr("The manifest is damaged")));
  client_->Click("Continue");
  Reach("To war");

  const Recording meshes(Loader().GetMesh("LEVEL_0", AssetType::TraitMesh));
  AwaitLine("Unable to load sprite");
  AwaitLine("Failed to load mesh");
  EXPECT_THAT(client_->TakeErrors(), testing::AllOf(Contains(HasSubstr(arena_)), Contains(HasSubstr(mesh))));
  EXPECT_EQ(ColourOfArena(), placeholder_);
  EXPECT_TRUE(meshes.values.empty());
}

TEST_F(LiveArtTest, TheMeshesFaceThePlayerWithTheirPicturesTheRightWayRound) {
  LaunchIntoMenu();
  const std::string card = World::CardNamed("Dawn Squire");
  // Red on the left and blue on the right: a mirrored mesh or one seen from behind would swap
  // them.
  Pixels halves(2, 1);
  halves.values = {red_, Pixel::Of(0, 0, 255)};
  const auto material = std::make_shared<Material>();
  material->main_texture = std::make_shared<Texture>(halves);
  SceneObject& object = client_->Find("tabs").AddChild("figure");
  object.Set(&Placement::scale, {150, 150, 150});
  MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
  renderer.SetSharedMaterial(material);

  for (const auto& [id, type] :
       {std::pair<std::string, AssetType>(card, AssetType::CharacterMesh), {"LEVEL_2", AssetType::TraitMesh}}) {
    const Recording meshes(Loader().GetMesh(id, type));
    client_->StepUntil([&] { return !meshes.values.empty(); });
    renderer.SetMesh(meshes.values[0]);
    client_->Step();
    const Vec2 place = client_->PlaceOf("tabs");
    const Pixel left = client_->PixelAt(static_cast<int>(place.x) - 12, static_cast<int>(place.y));
    // A blend of red and blue has no green, so green would mean that something other than the
    // texture lies at this point. More red than blue places it in the left half, whatever the
    // shading.
    EXPECT_TRUE(left.red > left.blue && left.green == 0) << id;
  }
}

TEST(LiveArt, TheServerHasAFileForAllThatItsWorldNamesWhereTheClientLooksForIt) {
  const auto options = Assets(Folders::Find().packaged).Get<AssetLoaderOptions>("tables/assetLoader");
  std::map<AssetType, std::string> formats;
  const auto add = [&](const auto& configs) {
    for (const auto& config : configs) formats[config.type] = config.location_format;
  };
  add(options->sprite_configs), add(options->mesh_configs), add(options->texture_configs),
      add(options->text_asset_configs);
  const auto expect = [&](const std::string& id, std::initializer_list<AssetType> types) {
    for (const AssetType type : types)
      EXPECT_TRUE(Art::Catalogue().contains(Format(formats[type], id))) << NameOf(type) << id;
  };

  using enum AssetType;
  for (const auto& [id, card] : World::Cards().characters)
    expect(id, {CharacterImage, CharacterTexture, CharacterMesh});
  for (const auto& [id, trait] : World::Cards().traits) expect(trait.asset_id, {TraitIcon});
  for (const auto& [id, effect] : World::Cards().status_effects) expect(effect.asset_id, {StatusEffectIcon});
  for (const auto& [id, item] : World::Store().store_items) expect(item.asset_id, {ShopPackImage});
  const LiveEventsResponse events = World::LiveEvents(0);
  for (const auto& [id, event] : events.live_events) {
    if (event.campaign) expect(event.campaign->asset_id, {CampaignBanner});
    if (event.battlepass) expect(event.battlepass->asset_id, {CampaignBanner});
    if (event.battlepass) expect(event.battlepass->purchase_asset_id, {BattlepassUpsellBanner});
    if (!event.season) continue;
    for (const SeasonArena& arena : event.season->arenas)
      expect(arena.asset_id, {SeasonBackground, TamsSeasonBackground});
  }
  // No type is left out, nor looked for in the wrong place.
  for (const EnumMember& type : EnumTableOf<AssetType>().members) {
    // A type without a configuration gets an empty format from operator[], which the check for
    // empty reports below.
    const std::string& format = formats[static_cast<AssetType>(type.value)];
    // A format such as ClanIcon/CLAN_{0}.png splits into ClanIcon/CLAN_ and .png, the parts before
    // and after the id.
    const std::string folder = format.substr(0, format.find('{')), ending = format.substr(format.find('}') + 1);
    // The keys are sorted, so those that start with the folder stand together from here on. If the
    // first one does not start with it, none does.
    const std::string& first = Art::Catalogue().lower_bound(folder)->first;
    EXPECT_TRUE(!format.empty() && first.starts_with(folder) && first.ends_with(ending)) << type.name;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
