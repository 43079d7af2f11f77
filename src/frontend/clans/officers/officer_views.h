/*
 * Declares the view models of the officers' dialogs and the asset with the durations to choose
 * from for a ban. Describe ties named fields to the controls and assets, OnStart connects the
 * controls, and OnModelChanged shows each model that arrives. The models themselves do the
 * requests, through the functions that they carry.
 */
#pragma once

#include "engine/scene/data_asset.h"
#include "foundation/views/view_model.h"
#include "frontend/plates/name_plate_view_model.h"
#include "ui/lists/pooled_list.h"

#include "officer_models.h"

namespace OrvikGames::Tamsic {

class Button;
class DropDown;
class GridLayoutGroupOptimised;
class InputField;
class LocalisedText;
class PullToRefresh;
class RequestButton;
struct ClanPowerToLocKeyMapping;

// For how long somebody can be banned, and how the officer is asked then.
struct ClanBanDurations final : DataAsset<ClanBanDurations> {
  struct Duration {
    int seconds = 0;
    // The first labels the option in the drop-down; the second is the key of the question that
    // goes out with the ban.
    std::string loc_string, confirm_loc_string;

    static void Describe(Fields<Duration>& fields);
  };

  // The order counts: an entry's position is its index in the drop-down.
  std::vector<Duration> durations;

  static void Describe(Fields<ClanBanDurations>& fields) { fields("durations", &ClanBanDurations::durations); }
};

class ClanChangeRoleViewModel final : public ViewModelOf<ClanChangeRoleModel> {
 public:
  static void Describe(Fields<ClanChangeRoleViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void UpdateDescription();
  // None while there is no model, no drop-down or no role at the chosen index.
  std::optional<ClanPower> Chosen() const;

  Ref<LocalisedText> description_text_, power_description_text_;
  Ref<DropDown> role_dropdown_;
  Ref<RequestButton> change_role_button_;
  // Both are looked up by role: the first names the options, the second explains the chosen one.
  Shared<const ClanPowerToLocKeyMapping> power_mappings_, power_descriptions_;
};

class ClanBanMemberViewModel final : public ViewModelOf<ClanBanMemberModel> {
 public:
  static void Describe(Fields<ClanBanMemberViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> description_text_;
  Ref<DropDown> duration_dropdown_;
  Ref<RequestButton> ban_button_;
  Shared<const ClanBanDurations> duration_mappings_;
};

// Somebody who was banned.
class BanWidgetPool final : public NamePlateViewModel::Pool {};

class ClanBanListViewModel final : public ViewModelOf<ClanBanListModel> {
 public:
  static void Describe(Fields<ClanBanListViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  // Exactly one of the four is active after each change of the model.
  Ref<SceneObject> no_results_object_, loading_object_, recent_content_, search_content_;
  Ref<InputField> search_field_;
  Ref<GridLayoutGroupOptimised> bans_list_;
  Ref<PullToRefresh> pull_;
  PooledList<BanWidgetPool> bans_{this};
};

}  // namespace OrvikGames::Tamsic
