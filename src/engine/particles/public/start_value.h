#pragma once

#include "engine/geometry/curve.h"

namespace OrvikGames::Tamsic {

// A number that particles begin with: the same for all ("3"), drawn for each one from a range ("2 5"), or given by how
// far their system has come, from 0 to 1 ("0: 2; 1: 5").
class StartValue final {
 public:
  StartValue(float constant = 0) : least_(constant), greatest_(constant) {}  // nearly all are constants
  StartValue(float least, float greatest) : is_range_(true), least_(least), greatest_(greatest) {}
  explicit StartValue(Curve curve);

  bool operator==(const StartValue&) const = default;
  bool IsConstant() const { return !is_range_ && !IsCurve(); }
  bool IsCurve() const { return !curve_.keys.IsEmpty(); }
  float Greatest() const { return greatest_; }

  // `progress` is that of the system, and `chance` the luck of the particle; both from 0 to 1.
  float At(float progress, float chance) const {
    return IsCurve() ? curve_.At(progress) : Lerp(least_, greatest_, chance);
  }

 private:
  friend TextForm<StartValue>;

  bool is_range_ = false;
  float least_ = 0, greatest_ = 0;
  Curve curve_;
};

template <>
struct TextForm<StartValue> {
  static StartValue Parse(std::string_view text);
  static std::string ToText(const StartValue& value);
};

}  // namespace OrvikGames::Tamsic
