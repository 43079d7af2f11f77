#pragma once

#include <string>

#include "assets/asset_type.h"
#include "engine/geometry/vectors.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class IBaseAssetLoaderService;

// Puts a live asset on the graphic beside it, and keeps it loaded for just as long:
//
//   <image name="portrait"><DownloadedSprite/></image>
//   portrait_->SetAsset(card.id, AssetType::CharacterImage);
class DownloadedAsset : public Component {
 public:
  // Shows the placeholder of the type until the asset is there. Asking again for what it shows costs nothing.
  void SetAsset(const std::string& asset_id, AssetType type, bool hide_if_empty_or_null = false);

  // Back to the placeholder: for views that return to their pool.
  void UnloadResources() { asset_disposables_.Clear(); }
  // The same for all pictures of a page.
  static void UnloadAllBelow(const SceneObject& page);

 protected:
  // For a picture of this size, if it is told to and has a fitter beside it.
  void FitTo(Vec2 size) const;

  bool update_aspect_ratio_ = false;

 private:
  virtual Subscription Show(IBaseAssetLoaderService& loader, const std::string& asset_id, AssetType type) = 0;
  void OnDestroy() final { UnloadResources(); }

  OptionalNeed<IBaseAssetLoaderService> asset_loader_{this};
  SubscriptionSlot asset_disposables_;
};

// On an Image. Given an id by its file, it shows that from its start.
class DownloadedSprite final : public DownloadedAsset {
 public:
  static void Describe(Fields<DownloadedSprite>& fields);
  static void Declare(ComponentRules& rules);

 private:
  Subscription Show(IBaseAssetLoaderService& loader, const std::string& asset_id, AssetType type) override;
  void OnStart() override;

  std::string asset_id_;
  AssetType asset_type_ = {};
};

// On a RawImage.
class DownloadedTexture final : public DownloadedAsset {
 public:
  static void Describe(Fields<DownloadedTexture>& fields);
  static void Declare(ComponentRules& rules);

 private:
  Subscription Show(IBaseAssetLoaderService& loader, const std::string& asset_id, AssetType type) override;
};

// On a MeshRenderer.
class DownloadedMaterialTexture final : public DownloadedAsset {
 public:
  static void Declare(ComponentRules& rules);

 private:
  Subscription Show(IBaseAssetLoaderService& loader, const std::string& asset_id, AssetType type) override;
};

}  // namespace OrvikGames::Tamsic
