/*
 * Declares the view that hands the card of its model to a 3D stand, once Configure has set up the
 * stand and bound the view to its models.
 */
#pragma once

#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"
#include "frontend/cards/viewer/i_configurable_screen.h"

#include "card_viewer_model.h"

namespace OrvikGames::Tamsic {

class Card3dStand;

// One card to look at.
class CardViewerViewModel final : public ViewModelOf<CardViewerModel>, public IConfigurableScreen {
 public:
  static void Describe(Fields<CardViewerViewModel>& fields);

  void Configure() override;

 private:
  void OnModelChanged() override;

  Ref<Card3dStand> card_3d_parent_;
};

}  // namespace OrvikGames::Tamsic
