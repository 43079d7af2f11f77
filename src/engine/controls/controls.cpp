#include "engine/controls/controls.h"

#include "engine/controls/button.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

void AddControls(ComponentTypes& types) {
  types.Add<Button, ButtonLook>();
}

}  // namespace OrvikGames::Tamsic
