/*
 * Turns the boost state of an attack value into one of three colours read from a data asset, so a
 * colour is changed in the asset and not in code.
 */
#pragma once

#include "engine/geometry/colour.h"
#include "engine/geometry/numbers.h"
#include "engine/records/enum_names.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

enum class BoostState { None, Buffed, Nerfed };
inline void Describe(EnumNames<BoostState>& names) {
  names(BoostState::None, "None")(BoostState::Buffed, "Buffed")(BoostState::Nerfed, "Nerfed");
}

// The colours of the attack values in a battle.
struct CardAttackVisualisationOptions final : DataAsset<CardAttackVisualisationOptions> {
  Colour buff_highlight_color, nerf_highlight_color, no_effect_color;

  static void Describe(Fields<CardAttackVisualisationOptions>& fields) {
    using Options = CardAttackVisualisationOptions;
    fields("buffHighlightColor", &Options::buff_highlight_color)("nerfHighlightColor", &Options::nerf_highlight_color);
    fields("noEffectColor", &Options::no_effect_color);
  }

  Colour GetColorForBoostState(BoostState boost_state) const {
    if (boost_state == BoostState::None) return no_effect_color;
    // Anything that is neither None nor Buffed gets the nerf colour, so a state added to the enum
    // would look like a nerf until it has a branch of its own.
    return boost_state == BoostState::Buffed ? buff_highlight_color : nerf_highlight_color;
  }
};

}  // namespace OrvikGames::Tamsic
