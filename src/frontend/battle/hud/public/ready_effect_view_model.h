#pragma once

#include <optional>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/card_model.h"
#include "frontend/battle/visuals/trait_visual_line.h"

namespace OrvikGames::Tamsic {

struct TraitVisualDatabase;

// Draws what changes the multipliers of a team: a line from the source to a bar, and a flash on the bar. Its ends may
// lie on the table or in the interface. An amount below 0 is a change for the worse.
class ReadyEffectViewModel final : public Component {
 public:
  static void Describe(Fields<ReadyEffectViewModel>& fields);

  // Ends when the line has arrived. A trait may have lines of its own. Nothing is drawn from or to what is not there.
  Routine PlayEffect(Ref<SceneObject> source, bool source_in_ui, Ref<SceneObject> end, bool end_in_ui, float amount,
                     std::optional<TraitModel> trait);
  void TriggerBarVFX(const Ref<SceneObject>& bar, bool in_ui, float amount);

 private:
  Shared<const LineEffectDefinition> LineFor(float amount, const std::optional<TraitModel>& trait) const;

  Need<const Canvases> canvases_{this};
  Need<TraitVisualLine::Pool> line_renderer_pool_{this};
  Shared<const LineEffectDefinition> buff_line_def_, nerf_line_def_;
  // Each has a LinePointEffect.
  Shared<const Template> buff_vfx_, nerf_vfx_;
  Shared<const TraitVisualDatabase> trait_visual_database_;
};

}  // namespace OrvikGames::Tamsic
