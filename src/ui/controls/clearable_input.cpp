/*
 * Gives an input field a button that empties it and that is visible only while there is text to
 * clear.
 */
#include "ui/controls/clearable_input.h"

#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void ClearableInput::Describe(Fields<ClearableInput>& fields) {
  fields("clearSearchTextButton", &ClearableInput::clear_search_text_button_);
}

void ClearableInput::Declare(ComponentRules& rules) {
  // Both methods below use the field without a null check, so they rely on this rule.
  rules.Needs<InputField>();
}

void ClearableInput::OnStart() {
  const auto clear = [this] { Object().GetComponent<InputField>()->SetText({}); };
  clear_search_text_button_->Clicked().Subscribe(clear).AddTo(Lifetime());
}

void ClearableInput::OnUpdate() {
  // Asked anew in each update, so text that was set by code counts as well.
  clear_search_text_button_->Object().SetActive(!Object().GetComponent<InputField>()->GetText().empty());
}

}  // namespace OrvikGames::Tamsic
