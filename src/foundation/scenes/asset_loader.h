/*
 * Declares the loader that serves assets and scenes from bundles and keeps each opened bundle for
 * later requests.
 */
#pragma once

#include <map>

#include "engine/container/need.h"
#include "foundation/scenes/i_asset_loader.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class Scenes;

class AssetLoader final : public IAssetLoader, public HasNeeds {
 public:
  using IAssetLoader::LoadAsset;

  Shared<const Asset> LoadAsset(std::string_view asset_path, const AssetKind& kind) override;
  Ref<Scene> LoadScene(std::string_view scene_path, LoadSceneMode mode) override;

 private:
  Shared<Assets> LoadAssetBundle(std::string_view name);

  Need<IGameLogger> logger_{this};
  Need<Assets> assets_{this};
  Need<Scenes> scenes_{this};
  Need<Scene> home_{this};
  // By bundle name. Entries are not removed, so a bundle stays held as long as the loader lives.
  // std::less<> allows lookups by string_view.
  std::map<std::string, Shared<Assets>, std::less<>> asset_bundles_loaded_;
};

}  // namespace OrvikGames::Tamsic
