#pragma once

#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {

enum class BattleMode { Casual, Ranked, Tamsic, Training };

void Describe(EnumNames<BattleMode>& names);

// Turns the pages of the screen of battles, one for each mode. A call is kept until the screen can follow it.
class IBattleScreenService {
 public:
  virtual ~IBattleScreenService() = default;

  // To the mode that the screen begins with.
  virtual void ScrollToInitialScreen(bool instant) = 0;
  virtual void ScrollToBattleMode(BattleMode mode, bool instant) = 0;
};

}  // namespace OrvikGames::Tamsic
