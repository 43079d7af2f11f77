#pragma once

#include "foundation/views/view_model.h"
#include "frontend/rewards/rank_up_model.h"

namespace OrvikGames::Tamsic {

// The content of the dialog "RankUp".
class RankUpView : public ViewModelOf<RankUpModel> {
 public:
  // The dialog has closed: gives back what it has borrowed.
  virtual void Finished() = 0;
};

}  // namespace OrvikGames::Tamsic
