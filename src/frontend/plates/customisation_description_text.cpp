/*
 * Shows the description of a customisation item, or a given string, in the LocalisedText on the
 * same object. Both item overloads end in a subscription to the customisation service, whose
 * answers go to Show; a custom string goes there directly.
 */
#include "frontend/plates/customisation_description_text.h"

#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"
#include "frontend/contracts/i_customisation_service.h"

namespace OrvikGames::Tamsic {

void CustomisationDescriptionText::Declare(ComponentRules& rules) {
  rules.Needs<LocalisedText>();
}

void CustomisationDescriptionText::SetText(const std::string& item_id, CustomisationType item_type,
                                           bool hide_if_empty) {
  // A type that has no member name is passed on as an empty string.
  SetText(CustomisationItemId{item_id, std::string(ToEnumMemberString(item_type).value_or(""))}, hide_if_empty);
}

void CustomisationDescriptionText::SetText(const CustomisationItemId& item, bool hide_if_empty) {
  // Once the component is gone there is no label to write to, so no subscription is started.
  if (IsGone()) return;
  const auto show = [this, hide_if_empty](const std::string& text) { Show(text, hide_if_empty); };
  description_.SubscribeTo(customisation_service_->GetDescription(item), show);
}

void CustomisationDescriptionText::SetText(const std::string& custom_string, bool hide_if_empty) {
  UnloadResources();
  Show(custom_string, hide_if_empty);
}

void CustomisationDescriptionText::Show(const std::string& text, bool hide_if_empty) const {
  const Ref<LocalisedText> label = Object().GetComponent<LocalisedText>();
  label->SetUnlocalisedText(text);
  // Switches off only the text component; the object itself stays active.
  label->TextComponent().SetEnabled(!hide_if_empty || !text.empty());
}

}  // namespace OrvikGames::Tamsic
