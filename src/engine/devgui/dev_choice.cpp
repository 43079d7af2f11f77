/*
 * Lets a developer step through names in a circle or pick one from a list, and keeps the index
 * between frames.
 */
#include "engine/devgui/dev_choice.h"

#include "engine/devgui/dev_gui.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

std::string DevChoice::Show(DevGui& gui, std::string_view label, const std::vector<std::string>& names) {
  // The index is unsigned, so a step back is made as size - 1 steps forward: of 3 names, 0 becomes
  // 2.
  if (gui.Button(Format("<##{0}", label))) index += names.size() - 1;
  gui.SameLine();
  if (gui.Button(Format(">##{0}", label))) ++index;
  index %= names.size();
  gui.SameLine();
  index = gui.Picker(Format("{0}: {1}", label, names[index]), label, names).value_or(index);
  return names[index];
}

}  // namespace OrvikGames::Tamsic
