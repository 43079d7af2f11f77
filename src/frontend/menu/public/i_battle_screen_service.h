#pragma once

#include "engine/records/enum_names.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

enum class BattleMode { Casual, Ranked, Tamsic, Training };

void Describe(EnumNames<BattleMode>& names);

class IBattleScreenService {
 public:
  virtual ~IBattleScreenService() = default;
  // Has the screen of battles show the mode that it begins with.
  virtual void ScrollToInitialScreen(bool instant) = 0;
};

// The screen of battles itself, bound in the main menu.
class BattleScreenViewModel : public Component {
 public:
  virtual void ScrollToBattleMode(BattleMode mode, bool instant) = 0;
};

}  // namespace OrvikGames::Tamsic
