/*
 * Declares the two views of a status effect, the pooled summary and the screen, which both name
 * their links in Describe and fill them in OnModelChanged.
 */
#pragma once

#include "engine/scene/component_type.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "status_effect_models.h"

namespace OrvikGames::Tamsic {

// Only declared here, so a source that works with them through a Ref has to include their headers.
class Button;
class DownloadedSprite;
class LocalisedText;

// One of the status effects on a card, which explains itself when it is pressed.
class StatusEffectSummaryViewModel final : public ViewModelOf<StatusEffectSummaryModel> {
 public:
  // Being nested, it may reach the private icon of the view that it takes back.
  class Pool;

  static void Describe(Fields<StatusEffectSummaryViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<DownloadedSprite> status_effect_icon_;
  // Switched off when the model has no counter.
  Ref<SceneObject> counter_icon_;
  Ref<LocalisedText> counter_text_;
  Ref<Button> button_;
};

// Defined outside the view, where that is already a complete type.
class StatusEffectSummaryViewModel::Pool final : public CustomComponentMemoryPool<StatusEffectSummaryViewModel> {
 private:
  void OnDespawned(StatusEffectSummaryViewModel& effect) override;
};

class StatusEffectScreenViewModel final : public ViewModelOf<StatusEffectScreenModel> {
 public:
  static void Describe(Fields<StatusEffectScreenViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> title_text_, description_text_;
  Ref<DownloadedSprite> status_effect_icon_;
};

}  // namespace OrvikGames::Tamsic
