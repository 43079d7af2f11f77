#pragma once

#include "engine/layout/layout_groups.h"

namespace OrvikGames::Tamsic {

// A grid whose last line is aligned by itself: a short one can stand in the middle below the others.
class CentralGridLayoutGroup final : public GridLayoutGroup {
 private:
  Cells BlockOf(int index, Cells fitting, Cells in_use) const override;
};

}  // namespace OrvikGames::Tamsic
