#pragma once

#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/subject.h"
#include "engine/records/enum_names.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"
#include "ui/keyboard/i_keyboard_input.h"

namespace OrvikGames::Tamsic {

class Button;
class ITextEntry;

// Which height of a rectangle moves: that of all of it, of its lower edge or of its upper one.
enum class KeyboardTransformType { AnchoredPosition, OffsetMin, OffsetMax };
// Whether it may only move upwards from where it lay, or only downwards.
enum class KeyboardLimitType { GreaterThanOnly, LessThanOnly, None };
// Whether the value is the height itself, or what is added to that from before.
enum class KeyboardValueType { Override, Offset };

void Describe(EnumNames<KeyboardTransformType>& names);
void Describe(EnumNames<KeyboardLimitType>& names);
void Describe(EnumNames<KeyboardValueType>& names);

// A rectangle that makes room for the keyboard.
struct KeyboardTransform {
  // From before the keyboard opened, and since it last moved.
  float cached_value = 0, last_value = 0;
  Ref<SceneObject> rect;
  KeyboardTransformType transform_type = KeyboardTransformType::AnchoredPosition;
  KeyboardLimitType limit_type = KeyboardLimitType::GreaterThanOnly;
  KeyboardValueType value_type = KeyboardValueType::Override;
  // Adds the height of the keyboard.
  bool use_keyboard_offset = false;
  float value = 0;

  static void Describe(Fields<KeyboardTransform>& fields);
};

// Uses the keyboard that the device puts on the screen, or what stands in for it.
class KeyboardInput final : public Component, public IKeyboardInput {
 public:
  static void Describe(Fields<KeyboardInput>& fields);
  static void Declare(ComponentRules& rules);

  Observable<Unit> OnTransformsChanged() override;
  Observable<KeyboardText> StartKeyboardInput(std::string_view text, int limit) override;
  void CancelKeyboard();

 private:
  void OnStart() override;
  void OnLateUpdate() override;
  void OnDisable() override { CancelKeyboard(); }

  void Finish(bool submit);
  void CacheKeyboardTransforms();
  void ProcessKeyboardTransforms();
  void ResetKeyboardTransforms();
  float TransformValue(const KeyboardTransform& transform) const;

  Need<ITextEntry> keyboard_{this};
  std::vector<KeyboardTransform> keyboard_transforms_;
  Ref<Button> close_keyboard_button_;
  Delegate<> on_transforms_changed_;
  // While it is open.
  Shared<LastValueSubject<KeyboardText>> answer_;
};

}  // namespace OrvikGames::Tamsic
