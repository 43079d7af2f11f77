/*
 * Shows a stat change as a text that drifts and fades, then hides its object. ShowStatChange stops
 * the rise before it, places and wakes the object, sets colour and text, and starts Rise, which
 * takes its start from the position just set. A new call therefore replaces the one under way.
 */
#include "frontend/battle/board/damage_indicator.h"

#include <algorithm>
#include <array>

#include "engine/loop/main_loop.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/audio/i_audio_service.h"

namespace OrvikGames::Tamsic {
namespace {

// In their order among the pictures of texts.
constexpr std::array<std::string_view, 4> stats_with_icons = {"ranged", "melee", "psychic", "wounds"};

std::string TextOf(int change, std::string_view stat) {
  const std::string number = Format("  {0}{1}", change > 0 ? "+" : "", change);
  const auto icon = std::ranges::find(stats_with_icons, stat);
  if (icon == stats_with_icons.end()) return number;
  // The index is the place in the array: +2 for "melee" gives the number, then the sprite with
  // index 1.
  return Format(R"({0}   <sprite="statIconSprite" index={1}>)", number, icon - stats_with_icons.begin());
}

}  // namespace

void DamageIndicator::Describe(Fields<DamageIndicator>& fields) {
  using Self = DamageIndicator;
  fields("damageText", &Self::damage_text_)("iconOffset", &Self::icon_offset_)("speed", &Self::speed_);
  fields("lifetime", &Self::lifetime_)("opacityCurve", &Self::opacity_curve_);
  fields("movementCurve", &Self::movement_curve_)("damageColour", &Self::damage_colour_);
  fields("healingColour", &Self::healing_colour_)("statChangeColour", &Self::stat_change_colour_);
}

Colour DamageIndicator::ColourOf(int change, bool is_wounds) const {
  // A change of 0 in wounds takes the healing colour.
  return !is_wounds ? stat_change_colour_ : change < 0 ? damage_colour_ : healing_colour_;
}

RoutineHandle DamageIndicator::ShowStatChange(int change, std::string_view stat, Vec3 initial_position) {
  rise_.Stop();
  Object().SetWorldPosition(initial_position);
  // Rise switches the object off at its end, so it must be on again before the check below.
  Object().SetActive(true);
  // There is nobody to see it, or no time to.
  if (!IsActiveAndEnabled() || !(lifetime_ > 0)) return {};
  const bool is_wounds = stat == "wounds";
  if (!is_wounds) audio_->TriggerEvent(change > 0 ? "battle_powerup_buff" : "battle_powerup_debuff");
  damage_text_->SetColour(ColourOf(change, is_wounds));
  damage_text_->SetText(TextOf(change, stat));
  return rise_ = Routines().Start(Rise());
}

Routine DamageIndicator::Rise() {
  const Vec3 start = Object().WorldPosition() + icon_offset_, end = start + speed_ * lifetime_;
  const Clock& clock = MainLoop::Current().Clock();
  for (double seconds = 0; seconds <= lifetime_; seconds += clock.FrameSeconds()) {
    // Divides by the lifetime, which ShowStatChange has checked to be above 0.
    const float factor = static_cast<float>(seconds) / lifetime_;
    // Without keys the text fades evenly: after a quarter of the lifetime its opacity is 0.75.
    const float opacity = opacity_curve_.keys.IsEmpty() ? 1 - factor : opacity_curve_.At(factor);
    damage_text_->SetAlpha(std::clamp(opacity, 0.f, 1.f));
    Object().SetWorldPosition(Lerp(start, end, std::clamp(movement_curve_.At(factor), 0.f, 1.f)));
    co_await NextFrame();
  }
  // The last pass of the loop may fall short of the full lifetime, so the end state is set
  // outright.
  damage_text_->SetAlpha(0);
  Object().SetWorldPosition(end);
  Object().SetActive(false);
}

}  // namespace OrvikGames::Tamsic
