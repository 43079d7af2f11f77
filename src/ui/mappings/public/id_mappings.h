#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/colour.h"
#include "engine/scene/data_asset.h"
#include "foundation/types/enums.h"
#include "foundation/types/rows.h"

namespace OrvikGames::Tamsic {

class Mesh;
class Sprite;
class Template;
class Texture;
struct Material;

// What stands on the screen for an id of the game's data: that of a currency or an asset, or the name of a faction or a
// rarity. Views name such a table in their file, and the rows are written there too:
//
//   <IdToIconMapping fallbackIcon="art/placeholders/icon">
//     <objectiveIdToIcon id="GM" sprite="art/icons/gem"/>
//   </IdToIconMapping>
//
// An id must match exactly, the first row that has it counts, and one without its asset stands for nothing. All other
// ids have the fallback. The table for texts lies with the texts: id_to_text_mapping.h.

struct IdToColourMapping final : DataAsset<IdToColourMapping> {
  struct IdToColour {
    std::string id;
    Colour color;

    static void Describe(Fields<IdToColour>& fields);
  };

  std::vector<IdToColour> colours;
  Colour fallback_colour;

  static void Describe(Fields<IdToColourMapping>& fields);

  Colour GetColourForId(std::string_view id) const { return DataFor(colours, id, &IdToColour::color, fallback_colour); }
};

struct IdToIconMapping final : DataAsset<IdToIconMapping> {
  struct IdToIcon {
    std::string id;
    Shared<const Sprite> sprite;

    static void Describe(Fields<IdToIcon>& fields);
  };

  std::vector<IdToIcon> objective_id_to_icon;
  Shared<const Sprite> fallback_icon;

  static void Describe(Fields<IdToIconMapping>& fields);

  Shared<const Sprite> GetIconForObjectiveId(std::string_view id, bool fallback = true) const {
    return DataFor(objective_id_to_icon, id, &IdToIcon::sprite, fallback ? fallback_icon : nullptr);
  }
};

struct IdToMaterialMapping final : DataAsset<IdToMaterialMapping> {
  struct IdToMaterial {
    std::string id;
    Shared<const Material> mapped_material;

    static void Describe(Fields<IdToMaterial>& fields);
  };

  std::vector<IdToMaterial> objective_id_to_material;
  Shared<const Material> fallback_material;

  static void Describe(Fields<IdToMaterialMapping>& fields);

  Shared<const Material> GetMaterialForObjectiveId(std::string_view id) const {
    return DataFor(objective_id_to_material, id, &IdToMaterial::mapped_material, fallback_material);
  }
};

struct IdToMeshMapping final : DataAsset<IdToMeshMapping> {
  struct IdToMesh {
    std::string id;
    Shared<const Mesh> mapped_mesh;

    static void Describe(Fields<IdToMesh>& fields);
  };

  std::vector<IdToMesh> objective_id_to_mesh;
  Shared<const Mesh> fallback_mesh;

  static void Describe(Fields<IdToMeshMapping>& fields);

  Shared<const Mesh> GetMeshForObjectiveId(std::string_view id) const {
    return DataFor(objective_id_to_mesh, id, &IdToMesh::mapped_mesh, fallback_mesh);
  }
};

struct IdToTextureMapping final : DataAsset<IdToTextureMapping> {
  struct IdToTexture {
    std::string id;
    Shared<const Texture> texture;

    static void Describe(Fields<IdToTexture>& fields);
  };

  std::vector<IdToTexture> objective_id_to_texture;
  Shared<const Texture> fallback_texture;

  static void Describe(Fields<IdToTextureMapping>& fields);

  Shared<const Texture> GetTextureForObjectiveId(std::string_view id) const {
    return DataFor(objective_id_to_texture, id, &IdToTexture::texture, fallback_texture);
  }
};

struct IdToSceneObjectMapping final : DataAsset<IdToSceneObjectMapping> {
  struct IdToSceneObject {
    std::string id;
    Shared<const Template> mapped_scene_object;

    static void Describe(Fields<IdToSceneObject>& fields);
  };

  std::vector<IdToSceneObject> id_to_scene_object;
  Shared<const Template> fallback_scene_object;

  static void Describe(Fields<IdToSceneObjectMapping>& fields);

  Shared<const Template> GetSceneObjectForId(std::string_view id) const {
    return DataFor(id_to_scene_object, id, &IdToSceneObject::mapped_scene_object, fallback_scene_object);
  }
};

struct RarityToWildcardSpriteMapping final : DataAsset<RarityToWildcardSpriteMapping> {
  struct RarityToWildcardSprite {
    Rarity rarity = Rarity::Invalid;
    Shared<const Sprite> panel_back_sprite;

    static void Describe(Fields<RarityToWildcardSprite>& fields);
  };

  std::vector<RarityToWildcardSprite> mappings;
  Shared<const Sprite> fallback_sprite;

  static void Describe(Fields<RarityToWildcardSpriteMapping>& fields);

  Shared<const Sprite> GetPanelBackSpriteForRarity(Rarity rarity) const {
    return DataFor(mappings, rarity, &RarityToWildcardSprite::panel_back_sprite, fallback_sprite,
                   &RarityToWildcardSprite::rarity);
  }
};

// These hold the paths of assets, which are loaded only when a screen shows them; see IResourceLoaderService.

struct IdToWeakIconMapping final : DataAsset<IdToWeakIconMapping> {
  struct IdToWeakIcon {
    std::string id, asset_path;

    static void Describe(Fields<IdToWeakIcon>& fields);
  };

  std::vector<IdToWeakIcon> id_to_weak_icons;

  static void Describe(Fields<IdToWeakIconMapping>& fields);
};

struct IdToWeakTextureMapping final : DataAsset<IdToWeakTextureMapping> {
  struct IdToWeakTexture {
    std::string id, asset_path;

    static void Describe(Fields<IdToWeakTexture>& fields);
  };

  std::vector<IdToWeakTexture> id_to_weak_textures;
  std::string fallback_path;

  static void Describe(Fields<IdToWeakTextureMapping>& fields);

  std::string GetPathForId(std::string_view id) const {
    return DataFor(id_to_weak_textures, id, &IdToWeakTexture::asset_path, fallback_path);
  }
};

}  // namespace OrvikGames::Tamsic
