/*
 * Binds a card viewer screen to the models that its container offers, and puts the card of each
 * new model on a 3D stand.
 */
#include "card_viewer_view_model.h"

#include "engine/scene/links.h"

#include "card_3d_stand.h"

namespace OrvikGames::Tamsic {

void CardViewerViewModel::Describe(Fields<CardViewerViewModel>& fields) {
  fields("card3dParent", &CardViewerViewModel::card_3d_parent_);
}

void CardViewerViewModel::Configure() {
  // The stand comes first, so that a model arriving as soon as the binding is made finds it
  // configured.
  Card3dStand::Configure(Object());
  BindTo(Object().GetContainer(), "CardViewerPreview", Lifetime());
}

void CardViewerViewModel::OnModelChanged() {
  card_3d_parent_->Show(Model()->card_model);
}

}  // namespace OrvikGames::Tamsic
