/*
 * Puts the mesh and the picture of a trait on the renderer whenever the loader delivers them, for
 * as long as the subscriptions are kept.
 */
#include "frontend/battle/board/trait_icon_mesh.h"

#include "assets/i_base_asset_loader_service.h"
#include "engine/scene/scene_object.h"
#include "engine/space/mesh_renderer.h"

namespace OrvikGames::Tamsic {

void TraitIconMesh::Declare(ComponentRules& rules) {
  rules.Needs<MeshRenderer>();
}

void TraitIconMesh::SetTrait(const std::string& icon_id, const std::string& mesh_id) {
  if ((icon_id == icon_id_ && mesh_id == mesh_id_) || !asset_loader_service_) return;
  // Ends the old subscriptions first, so that a late mesh or picture of the trait before cannot
  // replace the new one. It also clears the ids, so the new ones must be stored after it.
  UnloadResources();
  icon_id_ = icon_id;
  mesh_id_ = mesh_id;
  const Ref<MeshRenderer> medal = Object().GetComponent<MeshRenderer>();
  const auto show_mesh = [medal](const Shared<const Mesh>& mesh) { medal->SetMesh(mesh); };
  const auto show_icon = [medal](const Shared<const Sprite>& icon) {
    medal->OwnMaterial().main_texture = icon ? icon->SharedTexture() : nullptr;
  };
  asset_loader_service_->GetMesh(mesh_id, AssetType::TraitMesh).Subscribe(show_mesh).AddTo(asset_disposables_);
  asset_loader_service_->GetSprite(icon_id, AssetType::TraitIcon).Subscribe(show_icon).AddTo(asset_disposables_);
}

void TraitIconMesh::UnloadResources() {
  asset_disposables_.Clear();
  icon_id_.clear();
  mesh_id_.clear();
}

}  // namespace OrvikGames::Tamsic
