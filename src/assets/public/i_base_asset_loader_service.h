#pragma once

#include <string>

#include "assets/asset_type.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Mesh;
class Sprite;
class Texture;
struct Material;
struct TextAsset;

// Live assets by their id, shared among all who ask for the same.
//
// Each stream carries the placeholder of the type, if it has one, then the asset once it is loaded, and again for each
// new version. It never fails: what goes wrong is logged. Whoever subscribes directly hears the placeholder, or null,
// once more on leaving. An asset is destroyed in the frame after the last one has left, so show it no longer than that.
class IBaseAssetLoaderService {
 public:
  virtual ~IBaseAssetLoaderService() = default;

  virtual Observable<Shared<const Sprite>> GetSprite(const std::string& asset_id, AssetType type) = 0;
  virtual Observable<Shared<const Mesh>> GetMesh(const std::string& asset_id, AssetType type) = 0;
  virtual Observable<Shared<const Texture>> GetTexture(const std::string& asset_id, AssetType type) = 0;
  virtual Observable<Shared<const TextAsset>> GetTextAsset(const std::string& asset_id, AssetType type) = 0;
  // A copy of the placeholder, with the file as its main texture.
  virtual Observable<Shared<const Material>> GetTextureMaterial(const std::string& asset_id, AssetType type) = 0;
};

}  // namespace OrvikGames::Tamsic
