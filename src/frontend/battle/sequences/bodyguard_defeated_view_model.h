#pragma once

#include <string>

#include "engine/lifetime/delegate.h"
#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Animator;
class DownloadedSprite;

struct BodyguardDefeatedModel {
  std::string bodyguard_id;
  bool defeated = false;
  // As it is when all has been shown.
  bool skip_animation = false;
  bool ally = false;
  Delegate<> on_bodyguard_anim_finished, on_spawn_skull;
};

// A card on the result screen, which turns over and is struck out if it was defeated.
class BodyguardDefeatedViewModel final : public ViewModelOf<BodyguardDefeatedModel> {
 public:
  static void Describe(Fields<BodyguardDefeatedViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // These are called by its clips.
  void IntroAnimFinished();
  void DefeatedAnimFinished();
  void SpawnSkull();

 private:
  void OnModelChanged() override;

  Ref<Animator> animator_;
  Ref<DownloadedSprite> character_image_;
  Ref<SceneObject> enemy_strike_, ally_strike_;
};

}  // namespace OrvikGames::Tamsic
