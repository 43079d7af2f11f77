#pragma once

#include <string>

#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class IBaseAssetLoaderService;

// The medal of a trait: a live mesh that bears a live picture, on the MeshRenderer beside it.
class TraitIconMesh final : public Component {
 public:
  static void Declare(ComponentRules& rules);

  // Asking again for what it shows costs nothing.
  void SetTrait(const std::string& icon_id, const std::string& mesh_id);
  void UnloadResources();

 private:
  void OnDestroy() override { UnloadResources(); }

  OptionalNeed<IBaseAssetLoaderService> asset_loader_service_{this};
  std::string icon_id_, mesh_id_;
  Subscriptions asset_disposables_;
};

}  // namespace OrvikGames::Tamsic
