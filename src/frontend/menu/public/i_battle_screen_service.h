#pragma once

#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {

enum class BattleMode { Casual, Ranked, Tamsic, Training };

void Describe(EnumNames<BattleMode>& names);

// Turns the pages of the screen of battles, one for each mode.
class IBattleScreenService {
 public:
  virtual ~IBattleScreenService() = default;

  // To the mode that the screen begins with. As the next one, it is kept until there is a screen that can follow it.
  virtual void ScrollToInitialScreen(bool instant) = 0;
  virtual void ScrollToBattleMode(BattleMode mode, bool instant) = 0;

  // The menu has opened: whoever comes from a training battle is led on to the training cages.
  virtual void ReturnToTraining() = 0;
};

}  // namespace OrvikGames::Tamsic
