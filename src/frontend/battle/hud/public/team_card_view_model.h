#pragma once

#include <string>

#include "engine/lifetime/delegate.h"
#include "engine/routines/routine_runner.h"
#include "engine/time/time.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Animation;
class DownloadedSprite;
struct Clip;

struct TeamCardModel {
  int card_index = 0, num_of_cards = 0;
  bool showing = false;       // or it is taken back
  std::string card_asset_id;  // of the sleeve
  // Called once for each model, also if the card is hidden or gets another one on its way.
  Delegate<> on_card_animation_finished;
};

// One card of a hand, face down. The cards are dealt from the first to the last, and taken back from the last to the
// first.
class TeamCardViewModel final : public ViewModelOf<TeamCardModel> {
 public:
  class Pool;

  static void Describe(Fields<TeamCardViewModel>& fields);

 private:
  void OnModelChanged() override;
  void OnDisable() override { AnimationFinished(); }

  Routine Play(Duration delay);
  void AnimationFinished();

  Ref<DownloadedSprite> card_back_;
  Ref<Animation> animation_component_;
  Shared<const Clip> show_anim_, hide_anim_;
  float per_card_anim_delay_ = 0.1f;  // in seconds

  Shared<const Clip> clip_;  // of the present model
  Delegate<> on_finished_;   // until it has been called
  RoutineHandle routine_;
};

class TeamCardViewModel::Pool final : public CustomComponentMemoryPool<TeamCardViewModel> {};

}  // namespace OrvikGames::Tamsic
