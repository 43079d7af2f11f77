/*
 * Subscribes to a character's mesh and texture and hands each to the MeshRenderer on the same
 * object as it arrives, until another character or the end of the component drops both
 * subscriptions.
 */
#include "character_mesh.h"

#include "assets/i_base_asset_loader_service.h"
#include "engine/scene/scene_object.h"
#include "engine/space/mesh_renderer.h"

namespace OrvikGames::Tamsic {

void CharacterMesh::Declare(ComponentRules& rules) {
  rules.Needs<MeshRenderer>();
}

void CharacterMesh::SetCharacter(const std::string& character_id) {
  if (character_id == character_id_ || !asset_loader_service_) return;
  // Has to come before the new id is stored, because it clears the id. It also keeps late assets
  // of the previous character off the figure.
  UnloadResources();
  character_id_ = character_id;
  const Ref<MeshRenderer> figure = Object().GetComponent<MeshRenderer>();
  const auto show_mesh = [figure](const Shared<const Mesh>& mesh) { figure->SetMesh(mesh); };
  const auto show_texture = [figure](const Shared<const Texture>& texture) {
    figure->OwnMaterial().main_texture = texture;
    figure->SetEnabled(texture != nullptr);  // without one it would be a white shape
  };
  IBaseAssetLoaderService& loader = *asset_loader_service_;
  loader.GetMesh(character_id, AssetType::CharacterMesh).Subscribe(show_mesh).AddTo(asset_disposables_);
  loader.GetTexture(character_id, AssetType::CharacterTexture).Subscribe(show_texture).AddTo(asset_disposables_);
}

void CharacterMesh::UnloadResources() {
  asset_disposables_.Clear();
  // Forgotten as well, so that SetCharacter loads the same character again after this.
  character_id_.clear();
}

}  // namespace OrvikGames::Tamsic
