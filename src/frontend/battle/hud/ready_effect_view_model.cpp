/*
 * Draws a line from a source to a bar, and a flash on the bar, in a look that depends on the sign
 * of an amount. PlayEffect gets its line from LineFor and lasts as long as that line;
 * TriggerBarVFX starts its flash and returns. Neither calls the other, so their order is up to the
 * caller.
 */
#include "frontend/battle/hud/ready_effect_view_model.h"

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvases.h"
#include "frontend/battle/visuals/line_effect_definition.h"
#include "frontend/battle/visuals/line_point_effect.h"
#include "frontend/battle/visuals/visual_databases.h"

namespace OrvikGames::Tamsic {

void ReadyEffectViewModel::Describe(Fields<ReadyEffectViewModel>& fields) {
  using Self = ReadyEffectViewModel;
  fields("buffLineDef", &Self::buff_line_def_)("nerfLineDef", &Self::nerf_line_def_);
  fields("buffVFX", &Self::buff_vfx_)("nerfVFX", &Self::nerf_vfx_);
  fields("traitVisualDatabase", &Self::trait_visual_database_);
}

// The arguments are taken by value because the routine outlives the call that starts it.
Routine ReadyEffectViewModel::PlayEffect(Ref<SceneObject> source, bool source_in_ui, Ref<SceneObject> end,
                                         bool end_in_ui, float amount, std::optional<TraitModel> trait) {
  const Shared<const LineEffectDefinition> line = LineFor(amount, trait);
  // Ends at once, so whoever waits for the line is not held up by a missing one.
  if (!source || !end || !line) co_return;
  const Observable<Unit> arrival =
      line_renderer_pool_->DrawLine(TraitVisualLine::GetPosition(*source, source_in_ui, *canvases_),
                                    TraitVisualLine::GetPosition(*end, end_in_ui, *canvases_), line);
  co_await EndOf(arrival);
}

Shared<const LineEffectDefinition> ReadyEffectViewModel::LineFor(float amount,
                                                                 const std::optional<TraitModel>& trait) const {
  // An amount of 0 counts as a buff, here as in TriggerBarVFX, so line and flash agree.
  const bool is_buff = amount >= 0;
  if (trait && !trait->id.empty() && trait_visual_database_) {
    const TraitVisualConfig& look = trait_visual_database_->Get(trait->effect_id);
    const auto& own = is_buff ? look.ready_buff_line_override : look.ready_debuff_line_override;
    // A trait may override just one of the two lines; the other then falls through to the default.
    if (own) return own;
  }
  return is_buff ? buff_line_def_ : nerf_line_def_;
}

void ReadyEffectViewModel::TriggerBarVFX(const Ref<SceneObject>& bar, bool in_ui, float amount) {
  const Shared<const Template>& flash = amount >= 0 ? buff_vfx_ : nerf_vfx_;
  if (!bar || !flash) return;
  LinePointEffect::TriggerCopy(*flash, Object(), TraitVisualLine::GetPosition(*bar, in_ui, *canvases_));
}

}  // namespace OrvikGames::Tamsic
