/*
 * Views for the dialogs about a faction and about a battle. Each one is bound to a model from
 * training_models.h and redraws itself in OnModelChanged. BattleBriefingViewModel takes a widget
 * from the pool for each piece of advice.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"

#include "training_models.h"

namespace OrvikGames::Tamsic {

class CardViewerHelper;
class LocalisedText;
class MappedSpriteImage;
class TraitViewerHelper;

// The content of "AboutThisFaction".
class AboutThisFactionViewModel final : public ViewModelOf<AboutThisFactionModel> {
 public:
  static void Describe(Fields<AboutThisFactionViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> faction_description_;
  Ref<MappedSpriteImage> faction_icon_;
};

// A piece of advice before a battle.
class BattleBriefingWidgetViewModel final : public ViewModelOf<BattleBriefingWidgetModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<BattleBriefingWidgetViewModel> {
    // Release is private to the widget; the pool may call it because it is nested in that class.
    // It runs when the widget is given back, so an unused widget does not hold on to its
    // resources.
    void OnDespawned(BattleBriefingWidgetViewModel& widget) override { widget.Release(); }
  };

  static void Describe(Fields<BattleBriefingWidgetViewModel>& fields);

 private:
  void OnModelChanged() override;
  void ShowTrait(const std::string& trait_id) const;
  void Release() const;

  // The one of its kind is seen.
  Ref<SceneObject> text_view_, trait_view_, card_view_;
  Ref<LocalisedText> text_;
  Ref<TraitViewerHelper> trait_viewer_;
  Ref<CardViewerHelper> card_viewer_;
};

// The content of "BattleBriefing".
class BattleBriefingViewModel final : public ViewModelOf<BattleBriefingModel> {
 public:
  static void Describe(Fields<BattleBriefingViewModel>& fields);

 private:
  void OnModelChanged() override;

  Need<BattleBriefingWidgetViewModel::Pool> battle_briefing_widget_pool_{this};
  Ref<SceneObject> battle_briefing_widget_container_;
  // The widgets now in the container, taken from battle_briefing_widget_pool_.
  PooledRows<BattleBriefingWidgetViewModel::Pool> widgets_;
};

}  // namespace OrvikGames::Tamsic
