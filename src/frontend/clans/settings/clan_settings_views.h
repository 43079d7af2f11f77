/*
 * Declares the views of the clan form, its confirmations, the pickers and the information on a
 * dedication. They follow one pattern: Describe links members to names in the content, OnStart
 * subscribes to the controls where there are any to listen to, and OnModelChanged redraws from the
 * model. Controls are held as Ref to forward-declared types, so users of this header don't need
 * their definitions.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/clans/settings/clan_mappings.h"
#include "ui/lists/pooled_list.h"

#include "clan_settings_models.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class DropDown;
class GridLayoutGroupOptimised;
class InputField;
class LocalisedCountdown;
class LocalisedText;
class RequestButton;
class Slider;

// The form in which a clan is founded or changed: content/clans/form.xml.
class ClanSettingsViewModel final : public ViewModelOf<ClanSettingsModel> {
 public:
  static void Describe(Fields<ClanSettingsViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void Begin(const ClanInfo& start);
  void ShowErrors() const;
  void ShowDedication() const;
  void SetMinRank(float value);
  void UpdateSubmitButton();
  void Submit();

  Ref<InputField> name_field_, description_field_;
  Ref<DownloadedSprite> icon_image_, dedication_image_;
  Ref<Button> change_icon_button_, change_dedication_button_;
  Ref<LocalisedText> min_rank_text_, submit_text_, error_text_;
  Ref<Slider> min_rank_slider_;
  Ref<DropDown> type_dropdown_, language_dropdown_, region_dropdown_;
  Ref<RequestButton> submit_button_;
  Ref<SceneObject> name_error_object_, description_error_object_, icon_error_object_, min_rank_error_object_,
      type_error_object_, language_error_object_, region_error_object_;
  Ref<SceneObject> missing_icon_, dedication_object_;
  Ref<LocalisedCountdown> dedication_countdown_;
  // Either mapping may be null. Its box is then neither filled nor listened to, and the value from
  // the start of the form is kept.
  Shared<const ClanTypeToLocKeyMapping> type_mappings_;
  Shared<const ClanRegionToLocKeyMapping> region_mappings_;

  // The distance between ranks that can be chosen. Values below 1 are treated as 1 in SetMinRank.
  int rank_steps_ = 1;
  // Begin replaces it as a whole, the change handlers update single values, and Submit adds the
  // texts before passing it on.
  ClanInfo entered_;  // the texts are in their fields
};

// The last question before a clan is founded: shows its name and price, and sends the model's
// request on a click.
class CreateClanConfirmViewModel final : public ViewModelOf<CreateClanConfirmModel> {
 public:
  static void Describe(Fields<CreateClanConfirmViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> name_text_, submit_price_;
  Ref<RequestButton> submit_button_;
};

// A picture to choose from several: content/clans/choice.xml.
class ClanChoiceViewModel final : public ViewModelOf<ClanChoiceModel> {
 public:
  // Nested, so that it can reach the private picture of a choice when that goes back to the pool.
  class Pool final : public CustomComponentMemoryPool<ClanChoiceViewModel> {
    void OnDespawned(ClanChoiceViewModel& choice) override;
  };

  static void Describe(Fields<ClanChoiceViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<DownloadedSprite> image_;
  Ref<SceneObject> selected_object_;
  Ref<LocalisedText> title_;
  Ref<Button> choice_button_;
};

// The dialogs "ClanIconPicker" and "ClanDedicationDialog".
class ClanPickerViewModel final : public ViewModelOf<ClanPickerModel> {
 public:
  static void Describe(Fields<ClanPickerViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<GridLayoutGroupOptimised> choices_container_;
  Ref<RequestButton> submit_button_;
  // Draws its views from the pool and places them in choices_container_; without a container
  // nothing is shown.
  PooledList<ClanChoiceViewModel::Pool> choices_{this};
};

// Has no button of its own to listen to, hence no OnStart.
class ClanDedicationConfirmViewModel final : public ViewModelOf<ClanDedicationConfirmModel> {
 public:
  static void Describe(Fields<ClanDedicationConfirmViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> name_text_, warning_text_;
};

class ClanDedicationInfoDialogViewModel final : public ViewModelOf<ClanDedicationInfoDialogModel> {
 public:
  static void Describe(Fields<ClanDedicationInfoDialogViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<DownloadedSprite> dedication_icon_, dedication_banner_;
  Ref<LocalisedText> dedication_overview_text_, faction_title_;
};

}  // namespace OrvikGames::Tamsic
