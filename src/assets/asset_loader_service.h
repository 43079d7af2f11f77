/*
 * Declares the service through which the game gets its assets by id and type. Each kind of asset
 * has a Get method, a Load method and a request container that joins the two: Get subscribes to
 * the container, which calls Load once the file's path is known. The containers refer back to the
 * service, so it has to outlive their loads.
 */
#pragma once

#include <optional>
#include <string>

#include "assets/asset_loader_options.h"
#include "assets/i_base_asset_loader_service.h"
#include "engine/container/need.h"

#include "asset_load_request_container.h"
#include "asset_reader.h"

namespace OrvikGames::Tamsic {

class IAssetDownloadService;

// Turns ids into the names of files, and files into assets.
class AssetLoaderService final : public IBaseAssetLoaderService, public IDisposable, public HasNeeds {
 public:
  Observable<Shared<const Sprite>> GetSprite(const std::string& asset_id, AssetType type) override;
  Observable<Shared<const Mesh>> GetMesh(const std::string& asset_id, AssetType type) override;
  Observable<Shared<const Texture>> GetTexture(const std::string& asset_id, AssetType type) override;
  Observable<Shared<const TextAsset>> GetTextAsset(const std::string& asset_id, AssetType type) override;
  Observable<Shared<const Material>> GetTextureMaterial(const std::string& asset_id, AssetType type) override;

  // Nothing is loaded any more. Who has an asset can keep it.
  void Dispose() override;

 private:
  // Runs before the first Get, and once the needs are there, since it uses http_, workers_ and
  // logger_.
  void OnInitialise() override;
  // Each of these logs what goes wrong, and then yields no asset.
  Observable<LoadedAsset> LoadTexture(const std::string& path, const std::string& id);
  Observable<LoadedAsset> LoadSprite(const std::string& path, const std::string& id);
  // `original` is the default of the request and may be null; the material then starts from a
  // plain one.
  Observable<LoadedAsset> LoadMaterial(const std::string& path, const std::string& id,
                                       const Shared<const Asset>& original);
  Observable<LoadedAsset> LoadMesh(const std::string& path, const std::string& id);
  Observable<LoadedAsset> LoadTextAsset(const std::string& path, const std::string& id);
  Observable<LoadedAsset> Failure(std::string_view format, std::string_view problem, const std::string& id);

  Need<const AssetLoaderOptions> options_{this};
  Need<IAssetDownloadService> downloads_{this};
  Need<IGameLogger> logger_{this};
  Need<IHttpClient> http_{this};
  Need<Workers> workers_{this};
  // Empty until OnInitialise, since the reader keeps references to the HTTP client and the
  // workers.
  std::optional<AssetReader> reader_;
  // Shared so that streams can hold them weakly; null before OnInitialise and after Dispose.
  Shared<AssetLoadRequestContainer> sprite_image_requests_, mesh_requests_, texture_requests_, text_asset_requests_,
      material_texture_requests_;
};

}  // namespace OrvikGames::Tamsic
