#pragma once

#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

struct Screen;

// Keeps all that lies below its object clear of notches and round corners. The object fills its canvas.
class SafeArea final : public Component {
 private:
  void OnLateUpdate() override;

  Need<const Screen> screen_{this};
};

}  // namespace OrvikGames::Tamsic
