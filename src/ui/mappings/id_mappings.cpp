/*
 * Ties the names used in data files to the members of the id tables. Each table describes its list
 * of rows and, where it has one, its fallback, while the row type nested in it describes a single
 * entry. The lookups in the header search those lists by id. Asset types are only forward-declared
 * there, hence the includes here.
 */
#include "ui/mappings/id_mappings.h"

#include "engine/draw/mesh.h"
#include "engine/draw/texture.h"
#include "engine/scene/template.h"
#include "engine/ui/material.h"

namespace OrvikGames::Tamsic {

void IdToColourMapping::IdToColour::Describe(Fields<IdToColour>& fields) {
  // A row says `color`, its table `colours` and `fallbackColour`: the spelling differs between the
  // two levels.
  fields("id", &IdToColour::id)("color", &IdToColour::color);
}

void IdToColourMapping::Describe(Fields<IdToColourMapping>& fields) {
  fields("colours", &IdToColourMapping::colours)("fallbackColour", &IdToColourMapping::fallback_colour);
}

void IdToIconMapping::IdToIcon::Describe(Fields<IdToIcon>& fields) {
  fields("id", &IdToIcon::id)("sprite", &IdToIcon::sprite);
}

void IdToIconMapping::Describe(Fields<IdToIconMapping>& fields) {
  // The list's name is also that of each row's element. With a row for `GM` alone, asking for `gm`
  // gives the fallback, or null if the caller has declined it.
  fields("objectiveIdToIcon", &IdToIconMapping::objective_id_to_icon)("fallbackIcon", &IdToIconMapping::fallback_icon);
}

void IdToMaterialMapping::IdToMaterial::Describe(Fields<IdToMaterial>& fields) {
  fields("id", &IdToMaterial::id)("mappedMaterial", &IdToMaterial::mapped_material);
}

void IdToMaterialMapping::Describe(Fields<IdToMaterialMapping>& fields) {
  fields("objectiveIdToMaterial", &IdToMaterialMapping::objective_id_to_material)(
      "fallbackMaterial", &IdToMaterialMapping::fallback_material);
}

void IdToMeshMapping::IdToMesh::Describe(Fields<IdToMesh>& fields) {
  fields("id", &IdToMesh::id)("mappedMesh", &IdToMesh::mapped_mesh);
}

void IdToMeshMapping::Describe(Fields<IdToMeshMapping>& fields) {
  fields("objectiveIdToMesh", &IdToMeshMapping::objective_id_to_mesh)("fallbackMesh", &IdToMeshMapping::fallback_mesh);
}

void IdToTextureMapping::IdToTexture::Describe(Fields<IdToTexture>& fields) {
  fields("id", &IdToTexture::id)("texture", &IdToTexture::texture);
}

void IdToTextureMapping::Describe(Fields<IdToTextureMapping>& fields) {
  fields("objectiveIdToTexture", &IdToTextureMapping::objective_id_to_texture)("fallbackTexture",
                                                                               &IdToTextureMapping::fallback_texture);
}

void IdToSceneObjectMapping::IdToSceneObject::Describe(Fields<IdToSceneObject>& fields) {
  fields("id", &IdToSceneObject::id)("mappedSceneObject", &IdToSceneObject::mapped_scene_object);
}

void IdToSceneObjectMapping::Describe(Fields<IdToSceneObjectMapping>& fields) {
  fields("idToSceneObject", &IdToSceneObjectMapping::id_to_scene_object)(
      "fallbackSceneObject", &IdToSceneObjectMapping::fallback_scene_object);
}

void RarityToWildcardSpriteMapping::RarityToWildcardSprite::Describe(Fields<RarityToWildcardSprite>& fields) {
  // Keyed by the enum instead of a string; a row is Rarity::Invalid until its rarity is set.
  fields("rarity", &RarityToWildcardSprite::rarity)("panelBackSprite", &RarityToWildcardSprite::panel_back_sprite);
}

void RarityToWildcardSpriteMapping::Describe(Fields<RarityToWildcardSpriteMapping>& fields) {
  fields("mappings", &RarityToWildcardSpriteMapping::mappings);
  fields("fallbackSprite", &RarityToWildcardSpriteMapping::fallback_sprite);
}

void IdToWeakIconMapping::IdToWeakIcon::Describe(Fields<IdToWeakIcon>& fields) {
  // The path stays plain text: the row holds no asset, so the table keeps none in memory.
  fields("id", &IdToWeakIcon::id)("assetPath", &IdToWeakIcon::asset_path);
}

void IdToWeakIconMapping::Describe(Fields<IdToWeakIconMapping>& fields) {
  // This table has neither a fallback nor a lookup, so its readers search the rows themselves and
  // must deal with an unknown id.
  fields("idToWeakIcons", &IdToWeakIconMapping::id_to_weak_icons);
}

void IdToWeakTextureMapping::IdToWeakTexture::Describe(Fields<IdToWeakTexture>& fields) {
  fields("id", &IdToWeakTexture::id)("assetPath", &IdToWeakTexture::asset_path);
}

void IdToWeakTextureMapping::Describe(Fields<IdToWeakTextureMapping>& fields) {
  fields("idToWeakTextures", &IdToWeakTextureMapping::id_to_weak_textures);
  // What GetPathForId() returns for an unknown id; empty unless it is set.
  fields("fallbackPath", &IdToWeakTextureMapping::fallback_path);
}

}  // namespace OrvikGames::Tamsic
