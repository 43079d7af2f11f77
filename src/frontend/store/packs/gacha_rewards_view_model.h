#pragma once

#include <vector>

#include "engine/routines/routine.h"
#include "foundation/pools/pooled_rows.h"

#include "gacha_reward_view_model.h"

namespace OrvikGames::Tamsic {

class ConfigurableButton;
class GridLayoutGroup;
class PackOpening;
class ScrollView;
class StateAnimation;

// The content of the dialog "Gacha": deals an award face down, page by page, out of the pack that was opened for it.
// The player turns the cards over one by one or all at once; who skips them sees what matters.
class GachaRewardsViewModel final : public ViewModelOf<GachaRewardsModel> {
 public:
  static void Describe(Fields<GachaRewardsViewModel>& fields);

  // The dialog has closed: gives back what it has borrowed.
  void Finished();

 private:
  void OnStart() override;
  void OnEnable() override;
  void OnModelChanged() override;
  void OnResized() override { FitGrids(); }

  void Onward();
  void Skip();
  void ShowNextPage();
  void ShowSummary(const std::vector<Shared<GachaRewardModel>>& rewards);
  void FitGrids() const;
  Routine DealCards();
  Routine OpenRemainingCards();
  Routine OpenSummary();
  void CloseDialog() const;

  bool HasMorePages() const { return total_pages_ > current_page_; }
  bool AreAllOpen() const;
  void UpdateDismissButtonText() const;

  Need<GachaRewardViewModel::Pool> character_item_pool_{this};

  std::vector<Ref<GachaRewardViewModel>> gacha_reward_view_models_;  // those of a page
  Ref<GridLayoutGroup> gacha_content_grid_layout_group_, skipped_gacha_content_grid_layout_group_;
  Ref<LocalisedText> title_text_, page_text_, dismiss_button_text_;
  Ref<ConfigurableButton> dismiss_button_;
  Ref<Button> skip_button_;
  Ref<StateAnimation> skip_animator_;
  Ref<ScrollView> reward_scroller_;
  Ref<SceneObject> dedication_reward_banner_;
  Ref<DownloadedSprite> dedication_icon_;
  Ref<PackOpening> pack_opening_;

  std::size_t current_page_ = 0, total_pages_ = 0;  // the pages that were shown, and all
  bool is_skipped_ = false;
  std::optional<PressedPack::Press> unopened_pack_;
  PooledRows<GachaRewardViewModel::Pool> summary_;
};

}  // namespace OrvikGames::Tamsic
