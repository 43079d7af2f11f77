/*
 * Connects components of a scene to the streams of the asset loader. SetAsset drops the old
 * subscription and then calls the virtual Show, in which each subclass subscribes to the stream
 * for its kind of asset and hands what arrives to the component beside it. The subscription lives
 * in one slot of the base class, so a component follows one asset at a time, and clearing the slot
 * lets the asset go.
 */
#include "assets/downloaded_assets.h"

#include "assets/i_base_asset_loader_service.h"
#include "engine/layout/aspect_ratio_fitter.h"
#include "engine/scene/scene_object.h"
#include "engine/space/mesh_renderer.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {

// An empty id hides the graphic only if the caller asks for that; otherwise it is passed on to the
// loader like any other. Each call sets the enabled state anew, so a graphic hidden by an earlier
// call comes back with the next id.
void DownloadedAsset::SetAsset(const std::string& asset_id, AssetType type, bool hide_if_empty_or_null) {
  UnloadResources();
  const bool is_hidden = hide_if_empty_or_null && asset_id.empty();
  if (Graphic* const target = Object().GetComponent<Graphic>()) target->SetEnabled(!is_hidden);
  if (!asset_loader_ || is_hidden || IsGone()) return;
  asset_disposables_.Set([&] { return Show(*asset_loader_, asset_id, type); });
}

// Pictures that are hidden at the moment hold subscriptions too, so they are included.
void DownloadedAsset::UnloadAllBelow(const SceneObject& page) {
  for (DownloadedAsset* const picture : page.FindAllBelow<DownloadedAsset>(Hidden::Include)) picture->UnloadResources();
}

// The ratio is width over height: a picture of 200 by 100 gives 2.
void DownloadedAsset::FitTo(Vec2 size) const {
  AspectRatioFitter* const fitter = update_aspect_ratio_ ? Object().GetComponent<AspectRatioFitter>() : nullptr;
  if (fitter) fitter->SetAspectRatio(size.x / size.y);
}

void DownloadedSprite::Describe(Fields<DownloadedSprite>& fields) {
  fields("updateAspectRatio", &DownloadedSprite::update_aspect_ratio_);
  fields("assetId", &DownloadedSprite::asset_id_)("assetType", &DownloadedSprite::asset_type_);
}

void DownloadedSprite::Declare(ComponentRules& rules) {
  rules.Needs<Image>();
}

void DownloadedSprite::OnStart() {
  if (!asset_id_.empty()) SetAsset(asset_id_, asset_type_);
}

Subscription DownloadedSprite::Show(IBaseAssetLoaderService& loader, const std::string& asset_id, AssetType type) {
  const Ref<Image> image = Object().GetComponent<Image>();
  return loader.GetSprite(asset_id, type).Subscribe([this, image](const Shared<const Sprite>& sprite) {
    // Leaving a stream delivers the placeholder or null once more, and that also happens from
    // OnDestroy, when the image may already be gone.
    if (!image) return;
    image->SetSprite(sprite);
    // Null is still put on the image, to clear it, but it has no size to fit to.
    if (sprite) FitTo(sprite->Size());
  });
}

void DownloadedTexture::Describe(Fields<DownloadedTexture>& fields) {
  fields("updateAspectRatio", &DownloadedTexture::update_aspect_ratio_);
}

void DownloadedTexture::Declare(ComponentRules& rules) {
  rules.Needs<RawImage>();
}

Subscription DownloadedTexture::Show(IBaseAssetLoaderService& loader, const std::string& asset_id, AssetType type) {
  const Ref<RawImage> image = Object().GetComponent<RawImage>();
  return loader.GetTexture(asset_id, type).Subscribe([this, image](const Shared<const Texture>& texture) {
    if (!image) return;
    image->SetTexture(texture);
    if (texture) FitTo(texture->Size());
  });
}

void DownloadedMaterialTexture::Declare(ComponentRules& rules) {
  rules.Needs<MeshRenderer>();
}

Subscription DownloadedMaterialTexture::Show(IBaseAssetLoaderService& loader, const std::string& asset_id,
                                             AssetType type) {
  const Ref<MeshRenderer> renderer = Object().GetComponent<MeshRenderer>();
  return loader.GetTextureMaterial(asset_id, type).Subscribe([renderer](const Shared<const Material>& material) {
    if (renderer) renderer->SetSharedMaterial(material);
  });
}

}  // namespace OrvikGames::Tamsic
