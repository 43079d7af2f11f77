/*
 * Finds assets and scenes by looking their path up in a fixed table, which names the bundle that
 * holds them. Both kinds of loading take the same way: descriptor, then bundle from the cache or
 * from disk, then the content itself. A step that finds nothing logs a warning and ends the call
 * with an empty result.
 */
#include "asset_loader.h"

#include <algorithm>

#include "engine/content/assets.h"
#include "engine/scene/scenes.h"
#include "engine/scene/stage.h"
#include "engine/scene/template.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

enum class AssetBundleSourceEnum { Local, Remote };

struct AssetDescriptor {
  std::string_view asset_path, asset_bundle_name;
  AssetBundleSourceEnum asset_bundle_source = AssetBundleSourceEnum::Local;
};

// A path that is not listed here cannot be loaded, even if a bundle contains it. "CHAR_0003", for
// instance, leads to the bundle "cardpack2".
constexpr AssetDescriptor descriptors[] = {
    {"CHAR_0001", "cardpack1"},     {"CHAR_0002", "cardpack1"},    {"CHAR_0003", "cardpack2"},
    {"SampleScene", "samplescene"}, {"SampleTemplate", "samples"},
};

const AssetDescriptor* FindDescriptor(std::string_view asset_path) {
  // The match is exact, and the first entry wins if a path is listed twice.
  const auto found = std::ranges::find(descriptors, asset_path, &AssetDescriptor::asset_path);
  return found == std::end(descriptors) ? nullptr : found;
}

}  // namespace

Shared<const Asset> AssetLoader::LoadAsset(std::string_view asset_path, const AssetKind& kind) {
  logger_->InfoFormat("AssetLoader::LoadAsset( {0} )", asset_path);
  const AssetDescriptor* const descriptor = FindDescriptor(asset_path);
  if (!descriptor) {
    logger_->Warning("AssetLoader::LoadAsset: Asset descriptor not found.");
    return nullptr;
  }
  const Shared<Assets> bundle = LoadAssetBundle(descriptor->asset_bundle_name);
  if (!bundle) return nullptr;
  try {
    if (Shared<const Asset> asset = bundle->Find(kind, asset_path)) return asset;
  } catch (const ContentError&) {
    // Goes on to the warning below, so content that is broken ends like content that is absent:
    // with nullptr.
    logger_->Exception(std::current_exception());
  }
  logger_->WarningFormat("AssetLoader::LoadAsset: Asset could not be loaded: '{0}' of type '{1}'", asset_path,
                         TypeName(*kind.type));
  return nullptr;
}

Ref<Scene> AssetLoader::LoadScene(std::string_view scene_path, LoadSceneMode mode) {
  logger_->InfoFormat("AssetLoader::LoadScene( {0} )", scene_path);
  const AssetDescriptor* const descriptor = FindDescriptor(scene_path);
  if (!descriptor) {
    logger_->Warning("AssetLoader::LoadScene: Scene nout found in the list of asset descriptors.");
    return nullptr;
  }
  const Shared<Assets> bundle = LoadAssetBundle(descriptor->asset_bundle_name);
  if (!bundle) return nullptr;
  // Has to come before the unloading below: a bundle without this scene then leaves the open
  // scenes as they are.
  if (!bundle->FindFile(Format("scenes/{0}", scene_path), Template::endings)) {
    logger_->WarningFormat("AssetLoader::LoadScene: the AssetBundle is not a scene bundle: {0}",
                           descriptor->asset_bundle_name);
    return nullptr;
  }
  // An additive scene is placed under the loader's own scene and nothing is unloaded. In the other
  // mode, the top scenes of the stage go first and the new one is loaded without a parent.
  if (mode == LoadSceneMode::Additive) return scenes_->LoadAtOnce(scene_path, {.parent = *home_, .bundle = bundle});
  for (const SceneObject* const top : home_->Top().GetStage().Tops()) scenes_->Unload(top->Name());
  return scenes_->LoadAtOnce(scene_path, {.bundle = bundle});
}

Shared<Assets> AssetLoader::LoadAssetBundle(std::string_view name) {
  logger_->InfoFormat("AssetLoader::LoadAssetBundle( {0} )", name);
  if (const auto cached = asset_bundles_loaded_.find(name); cached != asset_bundles_loaded_.end()) {
    logger_->InfoFormat("AssetLoader::LoadAssetBundle: Bundle is found in the cache: {0}", name);
    return cached->second;
  }
  const Shared<Assets> bundle = assets_->OpenBundle(name);
  if (!bundle) {
    logger_->WarningFormat("AssetLoader::LoadAssetBundle: AssetBundle could not be loaded: {0}", name);
    return nullptr;
  }
  logger_->InfoFormat("AssetLoader::LoadAssetBundle: Bundle is loaded: {0}", name);
  // Only a bundle that did open is remembered, so a failed one is tried again at the next request.
  // The string is built here alone, as the lookup above works on the view.
  return asset_bundles_loaded_[std::string(name)] = bundle;
}

}  // namespace OrvikGames::Tamsic
