/*
 * Turns a button into a switch with two states. A click flips the active value, and a subscription
 * to that value draws the text, the sprite and the colour that belong to it.
 */
#include "ui/controls/button_toggle.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void ButtonToggle::Describe(Fields<ButtonToggle>& fields) {
  using Self = ButtonToggle;
  fields("button", &Self::button_)("isActive", &Self::starts_active_)("targetText", &Self::target_text_);
  fields("onText", &Self::on_text_)("onImage", &Self::on_image_)("onColour", &Self::on_colour_);
  fields("offText", &Self::off_text_)("offImage", &Self::off_image_)("offColour", &Self::off_colour_);
}

Button* ButtonToggle::GetButton() const {
  // A button assigned in the fields wins over one on the same object; the result is null if there
  // is neither.
  return button_ ? button_.Get() : Object().GetComponent<Button>();
}

void ButtonToggle::OnStart() {
  Button* const button = GetButton();
  if (!button) {
    // Returns before anything is subscribed, so a toggle without a button neither reacts nor draws
    // its state.
    return logger_->ErrorFormat(
        "Invalid ButtonToggle configuration. Make sure to either specify the button or add this component to a button. "
        "Instance: {0}",
        Object().Name());
  }
  WarnOfGaps();
  button->Clicked().Subscribe([this] { SetActive(!is_active_.Value()); }).AddTo(Lifetime());
  // Drawing follows the value and not the click, so a change made in another way is shown too.
  is_active_.Subscribe([this](bool is_active) { Show(is_active); }).AddTo(Lifetime());
}

void ButtonToggle::WarnOfGaps() const {
  if (!target_text_) {
    logger_->WarningFormat("The toggle won't be updating any text. Instance: {0}", Object().Name());
  }
  // One missing image is enough for the warning, since each state needs its own.
  if (!on_image_ || !off_image_) {
    logger_->Warning("No images set for one/both toggle states, the button will appear as a blank white square");
  }
}

void ButtonToggle::Show(bool is_active) {
  target_text_->SetLocalisedText(is_active ? on_text_ : off_text_);
  Graphic* const graphic = Ref(GetButton())->TargetGraphic();
  Image* const image = graphic ? graphic->As<Image>() : nullptr;
  // If the graphic is not an image, or has no sprite yet, its sprite and colour are both left
  // alone. The text has already been changed by then.
  if (!image || !image->GetSprite()) return;
  image->SetSprite(is_active ? on_image_ : off_image_);
  image->SetColour(is_active ? on_colour_ : off_colour_);
}

}  // namespace OrvikGames::Tamsic
