#pragma once

#include <string_view>

#include "engine/geometry/curve.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IAudioService;
class Text;

// A number that rises from a card and fades: by how much one of its figures has changed, with the icon of that.
class DamageIndicator final : public Component {
 public:
  static void Describe(Fields<DamageIndicator>& fields);

  // From a place in the world. `stat` is "wounds", "melee", "ranged" or "psychic".
  RoutineHandle ShowStatChange(int change, std::string_view stat, Vec3 initial_position);

 private:
  Routine Rise();
  Colour ColourOf(int change, bool is_wounds) const;

  Need<IAudioService> audio_{this};
  Ref<Text> damage_text_;
  // In the world, and per second.
  Vec3 icon_offset_, speed_;
  float lifetime_ = 1;
  // Over its lifetime, from 0 to 1: how well it is seen, and how far it has come.
  Curve opacity_curve_, movement_curve_;
  Colour damage_colour_, healing_colour_, stat_change_colour_;
  RoutineHandle rise_;
};

}  // namespace OrvikGames::Tamsic
