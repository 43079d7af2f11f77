#include "frontend/battle/hud/total_damage_preview_view_model.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void TotalDamagePreviewViewModel::Describe(Fields<TotalDamagePreviewViewModel>& /*fields*/) {}

void TotalDamagePreviewViewModel::OnModelChanged() {}

}  // namespace OrvikGames::Tamsic
