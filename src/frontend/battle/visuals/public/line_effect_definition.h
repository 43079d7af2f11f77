#pragma once

#include "engine/geometry/curve.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

class Template;
struct Material;

// What a line looks like that something on the board draws to what it affects. A range of two numbers is drawn from
// anew for each line.
struct LineEffectDefinition final : DataAsset<LineEffectDefinition> {
  int line_fidelity = 5;  // how many points it has
  Vec2 line_width = {1, 1};
  Shared<const Material> line_material;
  Gradient line_gradient;
  Curve line_shape;  // its width over its length
  Curve line_wave;
  Vec2 wave_frequency = {1, 1}, wave_amplitude = {1, 1};
  bool is_arc = false;
  // The arc bends to one side on the left half of the screen, and to the other one on the right half.
  bool use_smart_pivot = false;
  float pivot_offset = 0, random_offset = 0;
  // Particles at the start, at the end, and riding along.
  Shared<const Template> start_effect, end_effect, follow_effect;
  float animation_timing = 1;  // in seconds, from the start effect to the end effect
  // Over that time, how much is seen: at 0.5 all of the line, before that it grows, and then it goes from its start.
  Curve animation_curve = {Keys::Parse("0: 0; 1: 1")};
  float start_effect_delay = 0, end_effect_delay = 0;

  static void Describe(Fields<LineEffectDefinition>& fields);
};

}  // namespace OrvikGames::Tamsic
