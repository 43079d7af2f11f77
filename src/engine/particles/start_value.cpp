/*
 * Builds start values from curves, and reads and writes all their forms as text. The text itself
 * tells the form: a colon means a curve, one number a constant, and otherwise two make a range.
 */
#include "engine/particles/start_value.h"

namespace OrvikGames::Tamsic {

StartValue::StartValue(Curve curve) : curve_(std::move(curve)) {
  // Starts from 0: keys of 2 and 5 give 5.
  for (const Keys::Key& key : curve_.keys.All()) greatest_ = std::max(greatest_, key.value.As<float>());
}

StartValue TextForm<StartValue>::Parse(std::string_view text) {
  if (text.find(':') != text.npos) return StartValue(TextForm<Curve>::Parse(text));
  const Numbers numbers = Numbers::Parse(text);
  if (numbers.count == 1) return numbers.As<float>();
  const Vec2 range = numbers.As<Vec2>();
  return {range.x, range.y};
}

std::string TextForm<StartValue>::ToText(const StartValue& value) {
  if (value.IsCurve()) return TextForm<Curve>::ToText(value.curve_);
  return value.is_range_ ? TextForm<Vec2>::ToText({value.least_, value.greatest_}) : Tamsic::ToText(value.least_);
}

}  // namespace OrvikGames::Tamsic
