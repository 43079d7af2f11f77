/*
 * Adds the component types of the controls, and of their parts such as the row of a drop-down, to
 * the engine's table of types in one call, so that a caller needs none of their headers.
 */
#include "engine/controls/controls.h"

#include "engine/controls/button.h"
#include "engine/controls/drop_down.h"
#include "engine/controls/entry_line.h"
#include "engine/controls/event_trigger.h"
#include "engine/controls/input_field.h"
#include "engine/controls/scroll_view.h"
#include "engine/controls/scrollbar.h"
#include "engine/controls/slider.h"
#include "engine/controls/text_selection.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

void AddControls(ComponentTypes& types) {
  types.Add<Button, ButtonLook, DropDown, DropDownRow, EntryLine, EventTrigger, InputField, RangeSlider, Scrollbar,
            ScrollView, Slider, TextSelection>();
}

}  // namespace OrvikGames::Tamsic
