#include "engine/controls/controls.h"

#include "engine/controls/button.h"
#include "engine/controls/drop_down.h"
#include "engine/controls/scroll_view.h"
#include "engine/controls/scrollbar.h"
#include "engine/controls/slider.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

void AddControls(ComponentTypes& types) {
  types.Add<Button, ButtonLook, DropDown, DropDownRow, RangeSlider, Scrollbar, ScrollView, Slider>();
}

}  // namespace OrvikGames::Tamsic
