#pragma once

#include <map>
#include <string>

#include "battle/connection/state/status_effect.h"
#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Animator;
class IAudioService;
struct CardModel;
struct StatusEffectVisualConfig;
struct StatusEffectVisualDatabase;

// What lies on a card for as long as its status effects last. Each has an overlay of its own, also those that the
// database does not know and that therefore look alike.
class CardOverlays final : public Component {
 public:
  static void Describe(Fields<CardOverlays>& fields);

  // Lets them come and go, one after the other.
  Routine TransitionToModel(Shared<const CardModel> new_model);
  // Its status effect fires. Without a trigger of its own, the overlay plays what all have.
  void Activate(StatusEffect status_effect, const std::string& animation_trigger) const;
  void Clear();

 private:
  struct StatusEffectOverlay {
    Ref<SceneObject> object;
    Ref<Animator> animator;
    // Whether its sound has begun, and not yet ended. What is still seen without it plays its end.
    bool audio_activated = false;
  };

  // These give the seconds that whoever plays them is to wait.
  float Update(StatusEffect status_effect, const CardModel& card);
  float Show(StatusEffect status_effect, const CardModel& card);
  float End(const StatusEffectVisualConfig& config, StatusEffectOverlay& overlay);

  Need<IAudioService> audio_service_{this};
  Ref<SceneObject> vfx_overlay_root_;
  Shared<const StatusEffectVisualDatabase> status_effect_visual_database_;
  // One that has ended is hidden until it is needed again, or until the next transition takes it away.
  std::map<StatusEffect, StatusEffectOverlay> status_effect_overlays_;
};

}  // namespace OrvikGames::Tamsic
