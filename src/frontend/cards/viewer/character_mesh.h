#pragma once

#include <string>

#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class IBaseAssetLoaderService;

// The figure of a card, which stands out from it: puts the live mesh and texture on the MeshRenderer beside it.
class CharacterMesh final : public Component {
 public:
  static void Declare(ComponentRules& rules);

  // Asking again for what it shows costs nothing.
  void SetCharacter(const std::string& character_id);
  void UnloadResources();

 private:
  void OnDestroy() override { UnloadResources(); }

  OptionalNeed<IBaseAssetLoaderService> asset_loader_service_{this};
  std::string character_id_;
  Subscriptions asset_disposables_;
};

}  // namespace OrvikGames::Tamsic
