#pragma once

#include <vector>

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "objectives_models.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class DownloadedSprite;
class LocalisedCountdown;
class LocalisedText;
class ProgressBar;

// A place for an objective: content/objectives/slot.xml. Its buttons claim what is complete, or else fetch the next
// objective as soon as that is due.
class ObjectiveSlotViewModel final : public ViewModelOf<ObjectiveSlotModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<ObjectiveSlotViewModel> {
    void OnDespawned(ObjectiveSlotViewModel& row) override { row.Release(); }
  };

  static void Describe(Fields<ObjectiveSlotViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void Release();

  void ShowObjective() const;
  void ShowState(bool is_due) const;
  void ShowTime(bool is_due) const;

  Need<const Clock> clock_{this};

  Ref<DownloadedSprite> objective_icon_;
  Ref<LocalisedText> title_text_, description_text_, reward_text_, progress_text_;
  Ref<SceneObject> progress_layout_, xp_layout_;
  Ref<ProgressBar> progress_bar_;

  std::vector<Ref<Button>> objective_buttons_;
  Ref<LocalisedCountdown> refresh_timer_;
  Ref<LocalisedText> refresh_timer_text_;
  Ref<SceneObject> claim_layout_, claim_button_layout_, claim_vfx_, claimable_background_image_, background_image_;
  // For an objective that can be fetched, and for one that cannot yet.
  Ref<SceneObject> dismiss_layout_, refreshing_layout_;

  SubscriptionSlot waiting_;
};

}  // namespace OrvikGames::Tamsic
