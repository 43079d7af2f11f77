#pragma once

#include <vector>

#include "engine/routines/routine.h"
#include "frontend/battle/models/team_model.h"
#include "frontend/battle/visuals/strike_view_model.h"

namespace OrvikGames::Tamsic {

class Animation;
struct Clip;

// How often a team has let its time run out, and how often it may.
class TeamStrikesViewModel final : public Component {
 public:
  static void Describe(Fields<TeamStrikesViewModel>& fields);

  void SetModel(const TeamStrikesModel& model);
  // Draws attention to a strike that is new.
  Routine TransitionToModel(TeamStrikesModel new_model);

 private:
  void OnDestroy() override { TakeBack(/*immediate=*/true); }

  void UpdateSpawnedStrikes(int strike_limit);
  void TakeBack(bool immediate);

  Need<StrikeViewModel::Pool> strike_view_model_pool_{this};
  Ref<SceneObject> strike_layout_;
  Ref<Animation> animation_component_;
  Shared<const Clip> show_animation_, hide_animation_;

  std::vector<Ref<StrikeViewModel>> spawned_strikes_;
  TeamStrikesModel model_;
};

}  // namespace OrvikGames::Tamsic
