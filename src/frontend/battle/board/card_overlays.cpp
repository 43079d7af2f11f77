/*
 * Keeps one overlay on the card for each status effect that has one to show, and plays its
 * beginning and end with their sounds. TransitionToModel passes every status effect through
 * Update, which compares the model with what is shown and calls Show or End; the seconds they
 * return are waited out before the next one. The map and the audio_activated flag carry the state
 * from one transition to the next.
 */
#include "card_overlays.h"

#include <algorithm>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/models/card_model.h"
#include "frontend/battle/visuals/visual_databases.h"

#include "card_effects.h"

namespace OrvikGames::Tamsic {

void CardOverlays::Describe(Fields<CardOverlays>& fields) {
  using Self = CardOverlays;
  fields("vfxOverlayRoot", &Self::vfx_overlay_root_);
  fields("statusEffectVisualDatabase", &Self::status_effect_visual_database_);
}

Routine CardOverlays::TransitionToModel(Shared<const CardModel> new_model) {
  if (!status_effect_visual_database_) co_return;
  // The loop relies on invalid following all real values in the enum. The model is held by value,
  // so it lasts through the waits.
  for (int number = 0; number < static_cast<int>(StatusEffect::invalid); ++number) {
    const float seconds = Update(static_cast<StatusEffect>(number), *new_model);
    if (seconds > 0) co_await WaitFor(FromSeconds(seconds), ClockKind::Game);
  }
}

// An unwanted overlay goes in stages: one transition calls End, later ones leave it alone while it
// is still seen, and the first that finds it hidden destroys it. If it is wanted again while
// ending, Show starts it anew.
float CardOverlays::Update(StatusEffect status_effect, const CardModel& card) {
  const bool is_wanted = std::ranges::any_of(
      card.status_effects, [&](const auto& effect) { return effect.GetValue().overlay_id == status_effect; });
  const auto overlay = status_effect_overlays_.find(status_effect);
  const bool exists = overlay != status_effect_overlays_.end(), is_shown = exists && overlay->second.object->IsActive();
  const bool is_ending = is_shown && !overlay->second.audio_activated;
  if (is_wanted) return is_shown && !is_ending ? 0 : Show(status_effect, card);
  if (is_ending) return 0;
  if (is_shown) return End(status_effect_visual_database_->Get(status_effect), overlay->second);
  if (exists) {
    overlay->second.object->Destroy();
    status_effect_overlays_.erase(overlay);
  }
  return 0;
}

float CardOverlays::Show(StatusEffect status_effect, const CardModel& card) {
  if (!vfx_overlay_root_) return 0;
  const StatusEffectVisualConfig& config = status_effect_visual_database_->Get(status_effect);
  StatusEffectOverlay& overlay = status_effect_overlays_[status_effect];
  // A hidden overlay that is still in the map is used again instead of being built twice.
  if (!overlay.object) {
    // One that has nothing to show begins only once, too.
    overlay.object = config.overlay ? AddCardEffect(*vfx_overlay_root_, *config.overlay, card)
                                    : vfx_overlay_root_->AddChild(NameOf(status_effect));
    overlay.animator = overlay.object->GetComponent<Animator>();
  }
  overlay.object->SetActive(false);  // what is just ending begins anew
  overlay.object->SetActive(true);
  const bool is_heard = std::exchange(overlay.audio_activated, true);
  if (!is_heard && !config.activate_audio_event.empty()) audio_service_->TriggerEvent(config.activate_audio_event);
  return config.create_block_time;
}

float CardOverlays::End(const StatusEffectVisualConfig& config, StatusEffectOverlay& overlay) {
  // Clearing the flag is also what marks the overlay as ending for Update, while its object is
  // still active.
  const bool was_heard = std::exchange(overlay.audio_activated, false);
  if (was_heard && !config.deactivate_audio_event.empty()) audio_service_->TriggerEvent(config.deactivate_audio_event);
  // It hides itself when it has played its end; what cannot play one just goes.
  if (overlay.animator) {
    overlay.animator->SetTrigger("TraitEnd");
  } else {
    overlay.object->SetActive(false);
  }
  return config.destroy_block_time;
}

void CardOverlays::Activate(StatusEffect status_effect, const std::string& animation_trigger) const {
  const auto overlay = status_effect_overlays_.find(status_effect);
  if (overlay == status_effect_overlays_.end()) return;
  overlay->second.animator->SetTrigger(animation_trigger.empty() ? "Activated" : animation_trigger);
}

// Everything goes at once here, without end animation or closing sound.
void CardOverlays::Clear() {
  for (const auto& [status_effect, overlay] : status_effect_overlays_) overlay.object->Destroy();
  status_effect_overlays_.clear();
}

}  // namespace OrvikGames::Tamsic
