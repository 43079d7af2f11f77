#pragma once

#include <string_view>

#include "engine/content/asset.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class Scene;

enum class LoadSceneMode {
  Single,  // in place of all that are open
  Additive,
};

// Takes assets and scenes out of the bundles that come with the program, at once. What is not found is logged.
class IAssetLoader {
 public:
  virtual ~IAssetLoader() = default;

  template <class T>
  Shared<const T> LoadAsset(std::string_view asset_path, Shared<const T> default_asset = nullptr) {
    const Shared<const Asset> asset = LoadAsset(asset_path, asset_kind_of<T>);
    return asset ? std::static_pointer_cast<const T>(asset) : default_asset;
  }
  virtual Shared<const Asset> LoadAsset(std::string_view asset_path, const AssetKind& kind) = 0;

  // Empty if it is not found.
  virtual Ref<Scene> LoadScene(std::string_view scene_path, LoadSceneMode mode) = 0;
};

}  // namespace OrvikGames::Tamsic
