/*
 * Declares the views behind the campaign's dialogs and its small pack offer. Each is bound to one
 * model type: OnStart connects the buttons to callbacks or dialog results, and OnModelChanged
 * draws what Model() holds. The bound parts are used without a null test, save for the faction
 * mapping, so Describe has to name each one that the code touches.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "campaign_popup_models.h"

namespace OrvikGames::Tamsic {

class Button;
class CardViewerHelper;
class DownloadedSprite;
class LocalisedText;
struct IdToTextMapping;

// Asks whether to go on after too many defeats. The dialog closes with Ok if so.
class ResetStrikesViewModel final : public ViewModelOf<ResetStrikesModel> {
 public:
  static void Describe(Fields<ResetStrikesViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<Button> confirm_button_, cancel_button_;
  Ref<LocalisedText> price_text_;
};

class CampaignUpsellPopupViewModel final : public ViewModelOf<CampaignUpsellPopupModel> {
 public:
  static void Describe(Fields<CampaignUpsellPopupViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> subtitle_text_, require_text_, description_text_;
  Ref<DownloadedSprite> pack_image_;
  Ref<CardViewerHelper> character_image_;
  Ref<Button> purchase_button_;
  // May be null; the texts are then filled without a looked-up name.
  Shared<const IdToTextMapping> faction_to_text_mapping_;
};

class SmallPackUpsellViewModel final : public ViewModelOf<SmallPackUpsellModel> {
 public:
  static void Describe(Fields<SmallPackUpsellViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> title_text_, description_text_;
  Ref<DownloadedSprite> character_image_, pack_image_;
  Ref<Button> purchase_button_;
};

// Nobody was there to fight against.
class PVPCampaignMatchRetryViewModel final : public ViewModelOf<PVPCampaignMatchRetryModel> {
 public:
  static void Describe(Fields<PVPCampaignMatchRetryViewModel>& fields);

 private:
  void OnStart() override;
  // The model holds nothing but two callbacks, so there is nothing to draw.
  void OnModelChanged() override {}

  Ref<Button> retry_button_, dismiss_button_;
};

}  // namespace OrvikGames::Tamsic
