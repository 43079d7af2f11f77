/*
 * Fills the objectives screen: a pooled row for each slot, the free pack parts, and a title that
 * depends on whether those are shown. With each new model it first finds the row that was just
 * claimed, so that the experience can start from there.
 */
#include "objectives_screen_view_model.h"

#include <algorithm>
#include <cstddef>

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void ObjectivesScreenViewModel::Describe(Fields<ObjectivesScreenViewModel>& fields) {
  using Self = ObjectivesScreenViewModel;
  fields("objectiveSlotsContainer", &Self::objective_slots_container_)("title", &Self::title_);
  fields("freePackObjects", &Self::free_pack_objects_)("xpRewardStart", &Self::xp_reward_start_);
}

void ObjectivesScreenViewModel::OnModelChanged() {
  const ObjectivesScreenModel& screen = *Model();
  // Must come before Show: it compares the models that the rows still hold with the new slots, and
  // once the rows have the new ones no claim can be found.
  PlaceExperience();
  objective_slots_.Show(*objective_slot_view_model_pool_, *objective_slots_container_, screen.objective_slots);
  for (const Ref<SceneObject>& part : free_pack_objects_) part->SetActive(!screen.hide_free_packs);
  title_->SetLocalisedText(screen.hide_free_packs ? "OBJECTIVES" : "DAILY_REWARDS");
}

void ObjectivesScreenViewModel::PlaceExperience() const {
  const auto& rows = objective_slots_.All();
  const auto& slots = Model()->objective_slots;
  for (std::size_t i = 0; i < std::min(rows.size(), slots.size()); ++i) {
    // Claimable before but not now means claimed.
    if (!rows[i] || !rows[i]->Model()->IsClaimable() || slots[i]->IsClaimable()) continue;
    const SceneObject& row = rows[i]->Object();
    xp_reward_start_->SetWorldPosition(row.LocalToWorld(Vec3(row.GetRect().Centre(), 0)));
  }
}

}  // namespace OrvikGames::Tamsic
