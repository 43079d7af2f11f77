#pragma once

#include "engine/input/text_entry.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Button;
class Input;
class InputField;

// Stands in for the keyboard of a phone where there is a real one: a line at the bottom of the screen. The enter key or
// its button confirm the text; the back key, or a press beside the line, cancel it.
class EntryLine final : public Component, public ITextEntry {
 public:
  static void Describe(Fields<EntryLine>& fields);

  void Open(std::string_view text, int limit) override;
  void Close() override { Finish(State::Cancelled); }
  State GetState() const override { return state_; }
  std::string Text() const override;
  float KeyboardHeight() const override;

 private:
  void OnAwake() override;
  void OnUpdate() override;
  void Finish(State state);

  Need<const Input> input_{this};
  Ref<SceneObject> entry_panel_;
  Ref<InputField> field_;
  Ref<Button> done_button_;
  State state_ = State::Cancelled;
};

}  // namespace OrvikGames::Tamsic
