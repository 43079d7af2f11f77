/*
 * Holds the parts of the clan dialog: scene objects, texts, pictures and buttons that are brought
 * up to date when the ClanPageModel changes. Members appear as rows of pooled name plates, and
 * shared mappings lead from clan types and regions to text keys.
 */
#pragma once

#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/plates/name_plate_view_model.h"

#include "clan_page_model.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
struct ClanRegionToLocKeyMapping;
struct ClanTypeToLocKeyMapping;

// A type of its own, so that this pool can be bound and asked for apart from other pools of name
// plates.
class PlayerWidgetPool final : public NamePlateViewModel::Pool {};

// The content of the dialog "ClanScreen".
class ClanPageViewModel final : public ViewModelOf<ClanPageModel> {
 public:
  static void Describe(Fields<ClanPageViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Lets go of the downloaded pictures.
  void UnloadResources() const;

 private:
  void OnStart() override;
  void OnModelChanged() override;
  // Says whether the inbox is seen instead of the clan.
  bool ShowTabs() const;
  void ShowClan();
  void ShowButtons() const;

  Need<PlayerWidgetPool> plate_pool_{this};

  Ref<SceneObject> loading_object_, loaded_object_, profile_panel_;
  Ref<LocalisedText> share_id_text_, name_text_, description_text_, language_text_, region_text_, type_text_,
      min_rank_text_, members_text_, trophies_text_;
  Ref<DownloadedSprite> icon_, dedication_icon_;
  Ref<Button> dedication_button_;
  Ref<SceneObject> members_container_;
  PooledRows<PlayerWidgetPool> members_;
  Ref<SceneObject> buttons_container_;
  Ref<Button> settings_button_, bans_button_, request_button_, join_button_, leave_button_;
  Ref<LocalisedText> request_button_text_, obstacle_text_;
  Ref<NamePlateViewModel> banned_;
  // Both mappings are shared and const, so the view model can read them but not change them.
  Shared<const ClanTypeToLocKeyMapping> type_mappings_;
  Shared<const ClanRegionToLocKeyMapping> region_mappings_;
};

}  // namespace OrvikGames::Tamsic
