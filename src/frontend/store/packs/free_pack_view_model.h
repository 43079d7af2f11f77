#pragma once

#include "foundation/views/view_model.h"
#include "frontend/store/packs/gacha_models.h"
#include "frontend/store/packs/returning_pack_view.h"

namespace OrvikGames::Tamsic {

class Clock;

// The pack that comes every few hours, or the one for a video.
class FreePackViewModel final : public ViewModelOf<FreePackModel, ReturningPackView> {
 public:
  static void Describe(Fields<FreePackViewModel>& fields) { fields.Inherit<ReturningPackView>(); }

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Need<const Clock> clock_{this};
};

}  // namespace OrvikGames::Tamsic
