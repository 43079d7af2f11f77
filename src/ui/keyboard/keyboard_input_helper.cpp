/*
 * Forwards both requests to the keyboard input that the container of its object holds under the
 * configured name. The lookup happens at each call, so the input may be registered later than this
 * component.
 */
#include "ui/keyboard/keyboard_input_helper.h"

#include "engine/container/container.h"
#include "engine/reactive/sources.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void KeyboardInputHelper::Describe(Fields<KeyboardInputHelper>& fields) {
  fields("bindingName", &KeyboardInputHelper::binding_name_);
}

void KeyboardInputHelper::Declare(ComponentRules& rules) {
  rules.OnlyOne<KeyboardInputHelper>();
}

Shared<IKeyboardInput> KeyboardInputHelper::Find() const {
  return Object().GetContainer().Find<IKeyboardInput>(binding_name_);
}

Observable<Unit> KeyboardInputHelper::OnTransformsChanged() {
  const auto input = Find();
  return input ? input->OnTransformsChanged() : Never<Unit>();
}

Observable<KeyboardText> KeyboardInputHelper::StartKeyboardInput(std::string_view text, int limit) {
  const auto input = Find();
  // Without an input the caller still gets an answer, empty and unconfirmed, instead of waiting
  // for one.
  return input ? input->StartKeyboardInput(text, limit) : Return(KeyboardText());
}

}  // namespace OrvikGames::Tamsic
