/*
 * Declares the view models of two dialogs, the battle pass screen and its info text. The screen
 * draws its list from three pools of row views, one for each kind of row, and its track headings
 * from a fourth. A wish to scroll is kept apart from the model, so that it can be made before
 * there are rows.
 */
#pragma once

#include <vector>

#include "foundation/views/view_model.h"
#include "ui/lists/pooled_list.h"

#include "battlepass_row_views.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
class LayoutGroupPooler;

// The content of the dialog "BattlepassScreen".
class BattlepassScreenViewModel final : public ViewModelOf<BattlepassScreenModel> {
 public:
  static void Describe(Fields<BattlepassScreenViewModel>& fields);

  // With the next model that has rows.
  void ScrollToCurrentPosition() { is_scroll_wanted_ = true; }

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowRows();

  Ref<LocalisedText> title_, call_to_action_text_;
  Ref<LocalisedTimestamp> end_time_;
  Ref<DownloadedSprite> banner_sprite_;
  Ref<SceneObject> time_left_, over_text_, heading_layout_;
  Ref<LayoutGroupPooler> content_;
  Ref<Button> claim_all_button_, info_button_, activate_button_;
  Ref<SceneObject> call_to_action_, battlepass_active_;

  MixedList<BattlepassRowModel, BattlepassTierViewModel::Pool, BattlepassLevelViewModel::Pool,
            BattlepassTreasuryViewModel::Pool>
      rows_{this};
  Need<BattlepassHeadingViewModel::Pool> heading_pool_{this};
  PooledRows<BattlepassHeadingViewModel::Pool> headings_;
  // The end time of the pass shown last; ShowRows takes a different one for a different pass.
  Instant shown_end_;
  // Set on request or by a new end time, and cleared when the list scrolls.
  bool is_scroll_wanted_ = false;
};

// The content of the dialog "BattlepassInfo".
class BattlepassInfoViewModel final : public ViewModelOf<BattlepassInfoModel> {
 public:
  static void Describe(Fields<BattlepassInfoViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> description_;
};

}  // namespace OrvikGames::Tamsic
