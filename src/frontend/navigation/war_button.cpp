/*
 * Draws a battle button from its model: the type decides whether it can be pressed and seen, and
 * in which colour, while the count drives the call to action separately.
 */
#include "frontend/navigation/war_button.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/configurable_button.h"

namespace OrvikGames::Tamsic {

void WarButtonViewModel::Describe(Fields<WarButtonViewModel>& fields) {
  using Self = WarButtonViewModel;
  fields("button", &Self::button_)("background", &Self::background_)("orange", &Self::orange_)(
      "yellow", &Self::yellow_)("red", &Self::red_);
  fields("buttonText", &Self::button_text_)("callToActionText", &Self::call_to_action_text_);
  fields("callToAction", &Self::call_to_action_)("glow", &Self::glow_);
}

void WarButtonViewModel::OnModelChanged() {
  const auto& [type, text, num_cta] = *Model();
  const bool is_there = type != WarButtonType::None;
  ConfigurableButton::SetInteractable(button_, is_there);
  glow_->SetActive(is_there);
  background_->Object().SetActive(is_there);
  // For None, colour and text keep their old values, as the background is switched off anyway.
  if (is_there) {
    background_->SetColour(type == WarButtonType::Orange ? orange_ : type == WarButtonType::Red ? red_ : yellow_);
    button_text_->SetLocalisedText(text);
  }
  // The count alone decides, whatever the type: 2 switches the marker on, 0 switches it off.
  call_to_action_->SetActive(num_cta > 0);
  call_to_action_text_->SetUnlocalisedText(Format("{0}", num_cta));
}

}  // namespace OrvikGames::Tamsic
