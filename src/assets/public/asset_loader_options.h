#pragma once

#include <string>
#include <vector>

#include "assets/asset_type.h"
#include "assets/text_asset.h"
#include "engine/draw/mesh.h"
#include "engine/draw/texture.h"
#include "engine/scene/data_asset.h"
#include "engine/scene/links.h"
#include "engine/ui/material.h"

namespace OrvikGames::Tamsic {

// Where the live assets of one type are found, and what stands in for them.
template <class FileType>
struct AssetLocationConfig {
  AssetType type = {};
  // The name of the file in the manifest, with "{0}" for the id.
  std::string location_format;
  Shared<const FileType> default_value;

  static void Describe(Fields<AssetLocationConfig>& fields) {
    fields("type", &AssetLocationConfig::type)("locationFormat", &AssetLocationConfig::location_format);
    // A table can only name what comes as a file of the content.
    if constexpr (requires { FileType::endings; }) fields("defaultValue", &AssetLocationConfig::default_value);
  }
};

// The table content/tables/assetLoader.xml. Of several rows for a type, the first counts; without one, an id is itself
// the name of the file.
struct AssetLoaderOptions final : DataAsset<AssetLoaderOptions> {
  std::vector<AssetLocationConfig<Sprite>> sprite_configs;
  std::vector<AssetLocationConfig<Mesh>> mesh_configs;
  std::vector<AssetLocationConfig<Texture>> texture_configs;
  std::vector<AssetLocationConfig<TextAsset>> text_asset_configs;
  std::vector<AssetLocationConfig<Material>> texture_material_asset_configs;

  static void Describe(Fields<AssetLoaderOptions>& fields);
};

}  // namespace OrvikGames::Tamsic
