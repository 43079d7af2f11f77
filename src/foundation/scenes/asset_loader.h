#pragma once

#include <map>

#include "foundation/scenes/i_asset_loader.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class Scenes;

class AssetLoader final : public IAssetLoader {
 public:
  using IAssetLoader::LoadAsset;

  void Initialise(IGameLogger& logger, Assets& assets, Scenes& scenes, Scene& home);

  Shared<const Asset> LoadAsset(std::string_view asset_path, const AssetKind& kind) override;
  Ref<Scene> LoadScene(std::string_view scene_path, LoadSceneMode mode) override;

 private:
  Shared<Assets> LoadAssetBundle(std::string_view name);

  IGameLogger* logger_ = nullptr;
  Assets* assets_ = nullptr;
  Scenes* scenes_ = nullptr;
  Scene* home_ = nullptr;
  std::map<std::string, Shared<Assets>, std::less<>> asset_bundles_loaded_;
};

}  // namespace OrvikGames::Tamsic
