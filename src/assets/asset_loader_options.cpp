/*
 * Pairs each of the five config lists of AssetLoaderOptions with its name in camel case, so that
 * "meshConfigs" stands for mesh_configs.
 */
#include "assets/asset_loader_options.h"

namespace OrvikGames::Tamsic {

void AssetLoaderOptions::Describe(Fields<AssetLoaderOptions>& fields) {
  fields("spriteConfigs", &AssetLoaderOptions::sprite_configs)("meshConfigs", &AssetLoaderOptions::mesh_configs);
  fields("textureConfigs", &AssetLoaderOptions::texture_configs);
  fields("textAssetConfigs", &AssetLoaderOptions::text_asset_configs);
  fields("textureMaterialAssetConfigs", &AssetLoaderOptions::texture_material_asset_configs);
}

}  // namespace OrvikGames::Tamsic
