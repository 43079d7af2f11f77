/*
 * Declares the view of a card in a battle, put together from three bases: the model's binding, the
 * notes with level and traits, and the hook that configures the screen before use. The card comes
 * from its stand and the rows of effects from a pool.
 */
#pragma once

#include "engine/scene/component_type.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/cards/viewer/i_configurable_screen.h"

#include "battle_card_viewer_model.h"
#include "card_notes.h"
#include "status_effect_view_models.h"

namespace OrvikGames::Tamsic {

class Card3dStand;

// A card as it stands in a battle: its present values, its traits, and what affects it.
class BattleCardViewerViewModel final : public ViewModelOf<BattleCardViewerModel>,
                                        public CardNotes,
                                        public IConfigurableScreen {
 public:
  static void Describe(Fields<BattleCardViewerViewModel>& fields);

  void Configure() override;

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Need<StatusEffectSummaryViewModel::Pool> status_effect_pool_{this};
  Ref<Card3dStand> card_3d_parent_;
  Ref<SceneObject> status_effect_summary_layout_, no_status_effects_layout_;
  // The rows on show, taken from status_effect_pool_.
  PooledRows<StatusEffectSummaryViewModel::Pool> status_effects_;
};

}  // namespace OrvikGames::Tamsic
