/*
 * Lends a pooled card to the stand in a dialog and takes it back when the dialog is finished or
 * the stand destroyed.
 */
#include "card_3d_stand.h"

#include "assets/downloaded_assets.h"

namespace OrvikGames::Tamsic {

void Card3dStand::Configure(SceneObject& content) {
  Card3dStand* const stand = content.FindBelow<Card3dStand>(Hidden::Include);
  if (!stand || stand->card_) return;
  stand->card_ = stand->cards_->Spawn();
  stand->card_->Object().SetParent(stand->Object());
  stand->card_->ResetAnimationState();
}

void Card3dStand::Finish(SceneObject& content) {
  // Goes first, while the card still stands below the content.
  for (DownloadedAsset* const asset : content.FindAllBelow<DownloadedAsset>(Hidden::Include)) asset->UnloadResources();
  Card3dStand* const stand = content.FindBelow<Card3dStand>(Hidden::Include);
  if (stand) stand->GiveBack(/*immediate=*/false);
}

void Card3dStand::GiveBack(bool immediate) {
  if (card_) cards_->QueueDespawn(card_, immediate);
  // Makes a second call do nothing, as when OnDestroy follows Finish.
  card_ = {};
}

}  // namespace OrvikGames::Tamsic
