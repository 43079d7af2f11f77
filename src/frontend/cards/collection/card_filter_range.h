#pragma once

#include "engine/controls/slider.h"
#include "engine/scene/component_type.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

// Lets the player choose the least and the greatest value. An end of the slider is no limit.
class CardFilterRange final : public Component {
 public:
  static void Describe(Fields<CardFilterRange>& fields);

  void SetRange(const ValueRange& range, int max);
  ValueRange Range() const;

 private:
  void OnStart() override;
  void ShowValues();

  // Both values are multiples of it.
  int increment_ = 1;
  Ref<RangeSlider> slider_;
  Ref<LocalisedText> low_value_, high_value_;
};

}  // namespace OrvikGames::Tamsic
