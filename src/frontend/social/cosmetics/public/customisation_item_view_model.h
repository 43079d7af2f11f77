#pragma once

#include <string>
#include <vector>

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/social/cosmetics/cosmetic_parts.h"

namespace OrvikGames::Tamsic {

class Button;

// A cosmetic on a tile: on offer, or among those that the player chooses from.
struct CustomisationItemModel {
  std::string id;
  CustomisationType type = CustomisationType::Invalid;
  bool equipped = false, unlocked = true, is_new = false;
  Delegate<const std::string&, CustomisationType, bool> on_clicked;  // the id, the type, and whether it is new
  // What it goes around: the avatar in a border, the warlord in a frame. Empty for anything else.
  std::string framed;
};

// See content/rewards/cosmetic.xml.
class CustomisationItemViewModel final : public ViewModelOf<CustomisationItemModel>, public CosmeticParts {
 public:
  class Pool final : public CustomComponentMemoryPool<CustomisationItemViewModel> {
    void OnDespawned(CustomisationItemViewModel& tile) override { tile.UnloadResources(); }
  };

  static void Describe(Fields<CustomisationItemViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void UnloadResources() const;

  Ref<Button> select_button_;
  Ref<DownloadedSprite> framed_image_;
  std::vector<Ref<SceneObject>> equipped_icons_;
  Ref<SceneObject> new_item_cta_, locked_overlay_;
};

}  // namespace OrvikGames::Tamsic
