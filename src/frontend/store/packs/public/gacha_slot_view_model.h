/*
 * Draws a GachaSlotModel as one slot, with the picture of the pack, its texts, countdown, price
 * and button, and lends out the place where an awarded pack lands.
 */
#pragma once

#include "foundation/views/state_animation.h"
#include "foundation/views/view_model.h"
#include "frontend/store/packs/gacha_models.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class LocalisedText;
class LocalisedTimestamp;

// A place for a won pack: content/packs/slot.xml.
class GachaSlotViewModel final : public ViewModelOf<GachaSlotModel> {
 public:
  static void Describe(Fields<GachaSlotViewModel>& fields);

  // Where a pack that flies in lands.
  SceneObject& AwardPosition() const { return *award_position_; }

 private:
  void OnEnable() override;
  void OnStart() override;
  void OnModelChanged() override;

  void ShowTime();
  void ShowPrice();
  void ShowState();
  bool CanBePressed() const;
  StateAnimation::State AnimationFor(const GachaSlotModel& slot) const;

  Ref<DownloadedSprite> pack_image_;
  Ref<LocalisedText> description_text_, rank_text_, price_label_;
  Ref<LocalisedTimestamp> countdown_;
  // AwardPosition() dereferences award_position_ without asking, so the layout has to link it.
  Ref<SceneObject> price_object_, award_position_;
  Ref<Button> open_button_;
  Ref<StateAnimation> state_animation_;

  // Invalid is also the state of a model that has not been filled in.
  GachaSlotState current_state_ = GachaSlotState::Invalid;
  bool is_highlighted_ = false;
};

}  // namespace OrvikGames::Tamsic
