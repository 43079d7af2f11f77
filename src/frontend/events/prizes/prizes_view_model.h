/*
 * Declares the dialog with the list of prizes and the row that it repeats. The dialog owns the
 * list and the rows come from their pool, which has each one release its reward on the way back.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/events/prizes/prize_item_model.h"
#include "ui/lists/pooled_list.h"

#include "board_models.h"

namespace OrvikGames::Tamsic {

class BoardViewModel;
class ClanWidgetViewModel;
class LayoutGroupPooler;
class LocalisedText;
class RewardViewModel;

// A prize, and the places that win it.
class PrizeItemViewModel final : public ViewModelOf<PrizeItemModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<PrizeItemViewModel> {
    // Release is private, but a nested class may call it.
    void OnDespawned(PrizeItemViewModel& row) override { row.Release(); }
  };

  static void Describe(Fields<PrizeItemViewModel>& fields);

 private:
  void OnModelChanged() override;
  // Puts the band of places into words, by percentage if there is one, else by position.
  void ShowBracket();
  void Release();

  // One for each PrizeItemState.
  Ref<SceneObject> unlocked_prize_background_, locked_prize_background_, current_prize_background_;
  Ref<SceneObject> all_prizes_below_object_, new_banner_;
  Ref<LocalisedText> bracket_text_;
  Ref<RewardViewModel> reward_view_model_;
  // The binding of the present prize's reward to reward_view_model_. It is cleared before the row
  // goes back to the pool.
  SubscriptionSlot reward_;
};

// The content of the dialog "CampaignPrizeList".
class PrizesViewModel final : public ViewModelOf<PrizesModel> {
 public:
  static void Describe(Fields<PrizesViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<BoardViewModel> board_;
  Ref<ClanWidgetViewModel> clan_widget_;
  Ref<LayoutGroupPooler> prizes_content_panel_;
  PooledList<PrizeItemViewModel::Pool> prizes_{this};
};

}  // namespace OrvikGames::Tamsic
