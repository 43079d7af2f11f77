#include "objectives_screen_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void ObjectivesScreenViewModel::Describe(Fields<ObjectivesScreenViewModel>& fields) {
  using Self = ObjectivesScreenViewModel;
  fields("objectiveSlotsContainer", &Self::objective_slots_container_)("title", &Self::title_);
  fields("freePackObjects", &Self::free_pack_objects_);
}

void ObjectivesScreenViewModel::OnModelChanged() {
  const ObjectivesScreenModel& screen = *Model();
  objective_slots_.Show(*objective_slot_view_model_pool_, *objective_slots_container_, screen.objective_slots);
  for (const Ref<SceneObject>& part : free_pack_objects_) part->SetActive(!screen.hide_free_packs);
  title_->SetLocalisedText(screen.hide_free_packs ? "OBJECTIVES" : "DAILY_REWARDS");
}

}  // namespace OrvikGames::Tamsic
