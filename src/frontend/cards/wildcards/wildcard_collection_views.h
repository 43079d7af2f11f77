#pragma once

#include <vector>

#include "engine/scene/component_type.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "faction_label.h"
#include "wildcard_models.h"

namespace OrvikGames::Tamsic {

class Button;
class CountupText;
class DownloadedSprite;

// One kind. It shines if the player has any, and says so when it is full.
class WildcardListItemViewModel final : public ViewModelOf<WildcardListItemModel> {
 public:
  static void Describe(Fields<WildcardListItemViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<DownloadedSprite> fan_image_;
  Ref<CountupText> amount_text_;
  Ref<Button> select_wildcard_button_;
  Ref<SceneObject> shiny_mask_, cta_;
};

// The kinds of one faction, or those for any.
class WildcardCollectionScreenSetViewModel final : public ViewModelOf<WildcardCollectionScreenSetModel>,
                                                   public FactionLabel {
 public:
  class Pool;

  static void Describe(Fields<WildcardCollectionScreenSetViewModel>& fields);

 private:
  void OnModelChanged() override;

  std::vector<Ref<WildcardListItemViewModel>> wildcard_list_items_views_;
};

class WildcardCollectionScreenSetViewModel::Pool final
    : public CustomComponentMemoryPool<WildcardCollectionScreenSetViewModel> {};

}  // namespace OrvikGames::Tamsic
