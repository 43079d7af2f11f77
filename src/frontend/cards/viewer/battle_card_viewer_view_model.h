#pragma once

#include "engine/scene/component_type.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"

#include "battle_card_viewer_model.h"
#include "status_effect_view_models.h"

namespace OrvikGames::Tamsic {

class Card3dStand;
struct IdToColourMapping;

// A card as it stands in a battle: its present values, its traits, and what affects it.
class BattleCardViewerViewModel final : public ViewModelOf<BattleCardViewerModel> {
 public:
  static void Describe(Fields<BattleCardViewerViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowLevel();

  Need<StatusEffectSummaryViewModel::Pool> status_effect_pool_{this};
  Ref<Card3dStand> card_3d_parent_;
  Ref<SceneObject> status_effect_summary_layout_, no_status_effects_layout_;
  Ref<LocalisedText> level_text_, rarity_text_;
  Shared<const IdToColourMapping> rarity_background_colour_mapping_;
  Ref<DownloadedSprite> special_rule_icon_image_, trait_icon_image_, secondary_trait_icon_image_;
  Ref<Button> special_rule_button_, trait_button_, secondary_trait_button_;
  PooledRows<StatusEffectSummaryViewModel::Pool> status_effects_;
};

}  // namespace OrvikGames::Tamsic
