#pragma once

#include <vector>

#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"

#include "objective_slot_view_model.h"
#include "objectives_models.h"

namespace OrvikGames::Tamsic {

// The content of the dialog "ObjectivesScreen".
class ObjectivesScreenViewModel final : public ViewModelOf<ObjectivesScreenModel> {
 public:
  static void Describe(Fields<ObjectivesScreenViewModel>& fields);

 private:
  void OnModelChanged() override;
  // It sets out from the objective that has just been claimed.
  void PlaceExperience() const;

  Need<ObjectiveSlotViewModel::Pool> objective_slot_view_model_pool_{this};

  Ref<SceneObject> objective_slots_container_, xp_reward_start_;
  Ref<LocalisedText> title_;
  std::vector<Ref<SceneObject>> free_pack_objects_;
  PooledRows<ObjectiveSlotViewModel::Pool> objective_slots_;
};

}  // namespace OrvikGames::Tamsic
