/*
 * Registers the live asset components and services with the game, and sets up the caches when it
 * starts. The services are bound to their interfaces, which is how the start functions here ask
 * for them.
 */
#include "assets/install.h"

#include "assets/asset_loader_options.h"
#include "assets/downloaded_assets.h"
#include "engine/scene/installation.h"
#include "engine/storage/folders.h"

#include "asset_caches.h"
#include "asset_download_service.h"
#include "asset_loader_service.h"
#include "localisation_service.h"
#include "resource_loader_service.h"

namespace OrvikGames::Tamsic {
namespace {

// The order of the caches is the order of the search: a file in the data folder's "Update" is
// found before one of the same name that came with the game. Both find out what they hold before
// the download service gets them.
void StartDownloads(Container& container, const Folders& folders, IAssetDownloadService& downloads,
                    IConfigService& config) {
  const std::vector<Shared<IAssetCache>> caches = {
      container.Create<FileAssetCache>(folders.data / "Update"),
      container.Create<WebRequestAssetCache>(folders.packaged / "LiveAssets")};
  for (const Shared<IAssetCache>& cache : caches) cache->Initialise();
  downloads.Initialise(caches, config);
}

}  // namespace

void InstallAssets(Installation& game) {
  game.Components<DownloadedMaterialTexture, DownloadedSprite, DownloadedTexture>();
  game.Single(FromFile<AssetLoaderOptions>("tables/assetLoader"));
  game.Single<AssetDownloadService>().As<IAssetDownloadService>();
  game.Single<AssetLoaderService>().As<IBaseAssetLoaderService>();
  game.Single<LocalisationService>().As<ILocalisationService>();
  game.Single<ResourceLoaderService>().As<IResourceLoaderService>();
  game.AtStart(&StartDownloads);
  game.AtStart([](ILocalisationService&) {});  // so that it hears of the first language
}

}  // namespace OrvikGames::Tamsic
