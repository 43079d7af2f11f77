/*
 * Declares the screen with the special rules of battles and the row for one modifier. The screen
 * asks for the pool of rows as a need and passes it to the row holder at each change of its model,
 * along with the container and the modifiers.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"

#include "event_modifier_models.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
class LocalisedText;

// One modifier in the list, with its words on a banner.
class GameplayModifierViewModel final : public ViewModelOf<GameplayModifierModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<GameplayModifierViewModel> {
    void OnDespawned(GameplayModifierViewModel& row) override;
  };

  static void Describe(Fields<GameplayModifierViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> title_, lore_, description_;
  Ref<DownloadedSprite> background_;
};

// The content of "EventModifierScreen".
class EventModifierScreenViewModel final : public ViewModelOf<EventModifierScreenModel> {
 public:
  static void Describe(Fields<EventModifierScreenViewModel>& fields);

 private:
  void OnModelChanged() override;
  // This and ShowLimits can be const because they change only what the references lead to.
  void ShowLevels() const;
  void ShowLimits() const;

  Need<GameplayModifierViewModel::Pool> gameplay_modifier_pool_{this};

  Ref<SceneObject> level_override_panel_;
  Ref<LocalisedText> level_override_common_, level_override_rare_, level_override_epic_, level_override_legendary_;
  Ref<SceneObject> deck_limits_panel_;
  Ref<LocalisedText> deck_limits_label_;
  Ref<SceneObject> persistent_death_, gameplay_modifier_container_;
  // Declared after the pool, so it is destroyed before gameplay_modifier_pool_.
  PooledRows<GameplayModifierViewModel::Pool> gameplay_modifiers_;
};

}  // namespace OrvikGames::Tamsic
