/*
 * Ties the objects of the offer dialog to its model. Describe gives each of them the name by which
 * the content refers to it, and OnModelChanged writes the model into them.
 */
#pragma once

#include "foundation/texts/i_localisation_helper.h"
#include "foundation/views/view_model.h"

#include "battlepass_upsell_popup_model.h"

namespace OrvikGames::Tamsic {

class Clock;
class DownloadedSprite;
class ILocalisationService;
class LocalisedText;
class LocalisedTimestamp;
class PurchaseStoreItem;

// The content of the dialog "BattlepassUpsellPopup".
class BattlepassUpsellPopupViewModel final : public ViewModelOf<BattlepassUpsellPopupModel> {
 public:
  static void Describe(Fields<BattlepassUpsellPopupViewModel>& fields);

 private:
  void OnModelChanged() override;
  // Called at the end of OnModelChanged; reads the model itself.
  void ShowPrice() const;
  LocalisedValue NextRewardTitle() const;

  // Decides whether the offer is over.
  Need<const Clock> clock_{this};
  Need<ILocalisationService> live_texts_{this};

  // A new reference needs its name in Describe too.
  Ref<LocalisedText> title_, perks_, purchase_description_, price_text_;
  Ref<LocalisedTimestamp> season_ends_in_;
  Ref<DownloadedSprite> banner_;
  Ref<PurchaseStoreItem> purchase_button_;
  // Depending on whether the player has all tracks already.
  Ref<SceneObject> battlepass_inactive_object_, battlepass_active_object_;
};

}  // namespace OrvikGames::Tamsic
