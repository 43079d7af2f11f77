#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/events/prizes/milestone_prize_model.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;
class RewardViewModel;

// A small tile with a milestone's prize. Pressing it shows more of that in a bubble, where it can be claimed.
class MilestonePrizeViewModel final : public ViewModelOf<MilestonePrizeModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<MilestonePrizeViewModel> {
    void OnDespawned(MilestonePrizeViewModel& tile) override { tile.UnloadResources(); }
  };

  static void Describe(Fields<MilestonePrizeViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void UnloadResources() const;

  Ref<SceneObject> prize_preview_, prize_claimed_icon_;
  Ref<RewardViewModel> mini_milestone_prize_icon_, milestone_prize_icon_;
  Ref<Button> preview_button_, claim_button_;
  Ref<LocalisedText> preview_title_, num_wins_required_;
};

}  // namespace OrvikGames::Tamsic
